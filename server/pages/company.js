// A sample of the company's web pages. It runs in the app's web view, or in a frame of the browser
// form. It has a button for each request that a page can send to the app, and logs the replies.
const app = window.ReactNativeWebView ?? {
  postMessage: (text) => parent.postMessage(text, "*"),
};

const customer = { id: 40001, name: "常州小鹿女装店", isCollected: true };
// The first friend of the sample company, who is on three work phones.
const contact = { id: 7300001, wxUserId: "8600001", nickName: "小鹿女装" };

/** A customer and an opportunity without a WeChat contact. Only an opportunity has a source. */
const newCustomer = { customerInfo: { id: 40360 } };
const opportunity = { customerInfo: { potentialUserId: 60001, scSourceId: 1 } };

function picture() {
  const canvas = Object.assign(document.createElement("canvas"), { width: 300, height: 200 });
  const context = canvas.getContext("2d");
  context.fillStyle = "#2868f0";
  context.fillRect(0, 0, 300, 200);
  context.fillStyle = "#fff";
  context.font = "32px sans-serif";
  context.fillText("新款到店", 86, 112);
  return canvas.toDataURL();
}

/** The requests by subject: the button's label, the event type and its data. */
const requests = {
  页面: [
    ["改标题", "setPageTitle", { title: customer.name }],
    ["看图片", "viewImg", { streamUrl: picture() }],
    ["返回", "touchGoBack"],
    ["关闭页面", "closeApp"],
    ["检查更新", "upgradeApp"],
    ["客服", "customerService"],
    ["在线支付", "applyOnlinePay", { amount: 1 }],
  ],
  客户: [
    ["打电话", "makePhone", { id: customer.id, calleeNumber: "13900003001" }],
    ["收藏客户", "customerInfo", customer],
    ["跟进完成", "clientFollowUp", { clientId: customer.id }],
    ["分享客户", "clientShare", { id: customer.id }],
    ["交接客户", "clientHandover", { id: customer.id }],
    ["分配客户", "clientDistribute", { id: customer.id }],
    ["聊天记录", "wxMessage", { wxContactInfo: contact }],
    ["绑定微信", "bindWx", { formalDetailData: newCustomer }],
    ["商机绑微信", "bindWx", { formalDetailData: opportunity }],
  ],
  抄送: [
    ["选抄送人", "selectStaff", { ccUserList: [{ crmId: 880202 }] }],
    ["记住抄送人", "setCcUser", { ccUserIds: "880202,880203" }],
    ["上次抄送人", "getCcUser"],
  ],
  图片和录音: [
    ["存图片", "saveImage", { streamUrl: picture() }],
    ["发小程序", "shareWxMiniProgram", { title: "新款到店", thumImageUrl: picture() }],
    ["发朋友圈", "shareWxMoments", { streamUrl: picture() }],
    ["发图片", "shareLocalImage", { streamUrl: picture(), type: 0 }],
    ["选录音", "pickAudio"],
    ["录音权限", "requestAudioPermission"],
  ],
  其他页面: [
    ["工作台", "navigate", { name: "HomePageScreen" }],
    ["最近通话", "navigate", { name: "RecentCallsScreen" }],
    ["充值", "goRechargeInfo"],
    ["扫码", "scanQrcode"],
  ],
};

function log(sign, text) {
  const line = document.createElement("li");
  line.textContent = `${sign} ${text.slice(0, 300)}`;
  document.getElementById("log").prepend(line);
}

function send(eventType, data) {
  const text = JSON.stringify({ eventType, data });
  log("→", text);
  app.postMessage(text);
}

for (const [subject, buttons] of Object.entries(requests)) {
  const title = document.createElement("h2");
  title.textContent = subject;
  const row = document.createElement("div");
  for (const [label, eventType, data] of buttons) {
    const button = document.createElement("button");
    button.textContent = label;
    button.onclick = () => send(eventType, data);
    row.append(button);
  }
  document.querySelector("main").append(title, row);
}

// Replies differ by phone: an object or a string, sent to the window or to the document.
for (const target of [window, document]) {
  target.addEventListener("message", ({ data }) => {
    if (data) log("←", typeof data === "string" ? data : JSON.stringify(data));
  });
}

function showPlace() {
  const isDetail = location.hash.startsWith("#/customer_detail");
  document.getElementById("place").textContent = isDetail ? customer.name : document.title;
}
window.addEventListener("hashchange", showPlace);
showPlace();
