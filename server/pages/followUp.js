// The page in which a follow-up is written. Its address names the customer and the session; `send`
// comes from company.js.
const [followUpPath, followUpQuery] = location.hash.split("?");
if (followUpPath === "#/pages/customer_follow/index") {
  showFollowUp(new URLSearchParams(followUpQuery));
}

function showFollowUp(query) {
  const form = document.getElementById("follow-up").content.cloneNode(true).firstElementChild;
  for (const part of document.querySelectorAll("h1, nav, main, ol")) part.hidden = true;
  document.body.prepend(form);
  const { content, save } = form.elements;
  const status = form.querySelector("[role=status]");

  // Saving again after a lost answer must not make a second record.
  const requestId = `${Date.now()}-${Math.random()}`;
  form.onsubmit = async (event) => {
    event.preventDefault();
    if (!content.value.trim()) return;
    save.disabled = true;
    const answer = await saveService(query, {
      requestId,
      serveContent: content.value.trim(),
      isToJoin: query.get("isToJoin") === "1",
    });
    status.textContent = answer.code === 0 ? "已保存" : answer.msg;
    if (answer.code === 0) send("clientFollowUp", { clientId: query.get("id") });
    else save.disabled = false;
  };
}

async function saveService(query, fields) {
  const session = new URLSearchParams({ sessionId: query.get("sessionId") });
  try {
    const response = await fetch(`/workphone/api/workphone/customerServeLog/add?${session}`, {
      method: "POST",
      headers: { "content-type": "application/json" },
      body: JSON.stringify({ formalUserId: query.get("id"), ...fields }),
    });
    return await response.json();
  } catch {
    return { msg: "网络异常，请重试" };
  }
}
