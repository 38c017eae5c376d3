// The controls beside the framed app. They act on it through its `workPhone`, as in the console.

const PARTNER_TEST = { PELMAR_TEST_BUILD: true };

/** `ownLogin`: the edition has its own login, whoever's phone it runs on. */
const EDITIONS = {
  Normal: { settings: {}, hint: "The phone's serial number says who is logged in." },
  Demo: {
    settings: { PRODUCT_ENVIRONMENT: "demo" },
    ownLogin: true,
    hint: "It logs in by itself. Hold 切 at the right edge to change the account.",
  },
  "Partner test": {
    settings: PARTNER_TEST,
    hint: "The work phone with a tab “Pelmar”. Search there for 车行 or 13700001000.",
  },
  Partner: {
    settings: { ...PARTNER_TEST, PELMAR_PARTNER_BUILD: true },
    ownLogin: true,
    ownScreens: true,
    hint: "An app of its own. Log in as pelmar01 with pelmar2026.",
  },
};

const SCREENS = {
  "Workbench 工作台": "HomePageScreen",
  "Assistant AI 助手": "AIChatScreen",
  "Moments 朋友圈素材": "MomentsCreateScreen",
  "Recent calls 最近通话": "RecentCallsScreen",
};

/** The storage key for the edition and phone that the browser's stored data belongs to. */
const CHOICE_KEY = "desk";

const element = (id) => document.getElementById(id);
const [edition, holder] = [element("edition"), element("holder")];
const frame = document.querySelector("iframe");
/**
 * Looked up afresh at each use, because `start` loads another document into the frame and a kept
 * reference would still point at the old app. It is undefined until the framed page has set it, so
 * the callers use `?.`.
 */
const workPhone = () => frame.contentWindow.workPhone;
/**
 * The page waits here for the list of phones, so none of the controls below has options or a
 * handler before it arrives.
 */
const { data: phones } = await (await fetch("phones")).json();
/**
 * Expects a serial number from `phones` in the holder list: with no match, `find` gives undefined
 * and reading `deliveryId` throws.
 */
const deliveryId = () => phones.find(({ phoneSn }) => phoneSn === holder.value).deliveryId;

function showControls(isAway) {
  const { ownLogin = false, ownScreens = false, hint } = EDITIONS[edition.value];
  element("hint").textContent = hint;
  holder.disabled = ownLogin;
  element("screens").disabled = isAway || ownScreens;
  element("push").disabled = ownScreens || !deliveryId();
  element("return").disabled = !isAway;
  // This flag is also the page's record of whether the app is away: `pressPush` reads it back.
  element("away").hidden = !isAway;
}

function start() {
  const { settings, ownLogin } = EDITIONS[edition.value];
  // Comes before the choice is put together, so an edition with its own login has the same choice
  // whichever phone was selected before, and restarting it keeps its stored data.
  if (ownLogin) holder.selectedIndex = 0;
  const choice = JSON.stringify([edition.value, holder.value]);
  if (localStorage.getItem(CHOICE_KEY) !== choice) {
    // Another phone mustn't find what this one has stored.
    localStorage.clear();
    // Must follow `clear`, which would delete it too. On the next start an equal choice, such as
    // `["Demo", serial]` again, leaves the storage alone.
    localStorage.setItem(CHOICE_KEY, choice);
  }
  // The settings travel as text: for the partner test the query is
  // `phoneSn=…&PELMAR_TEST_BUILD=true`.
  const query = new URLSearchParams({ phoneSn: holder.value, ...settings });
  // `replace` adds no history entry, so the browser's Back doesn't step through the phones shown
  // earlier.
  frame.contentWindow.location.replace(`/desk/phone?${query}`);
  showControls(false);
}

function setAway(isAway) {
  workPhone()?.emit("appState", isAway ? "background" : "active");
  showControls(isAway);
}

function pressPush() {
  // Pressing a notification brings the app to the front, so "active" is emitted before the
  // notification event.
  if (!element("away").hidden) setAway(false);
  workPhone()?.emit("receiveRemoteNotification", {
    type: "notificationClicked",
    payload: { deepLinkType: "MOMENTS_DELIVERY", deliveryId: deliveryId() },
  });
}

/** Shrinks the phone to fit a low window, where its tab bar would otherwise be out of sight. */
function fitWindow() {
  const handset = element("handset");
  // At an inner height of 900 or more the zoom is 1; at 468 it is (468 - 36) / 864 = 0.5.
  handset.style.zoom = Math.min(1, (innerHeight - 36) / 864);
}

fitWindow();
addEventListener("resize", fitWindow);

// The options have to be in both lists before a stored choice is restored below, since a select
// can't take a value that it has no option for.
edition.append(...Object.keys(EDITIONS).map((name) => new Option(name)));
holder.append(...phones.map(({ label, phoneSn }) => new Option(label, phoneSn)));
for (const [label, route] of Object.entries(SCREENS)) {
  const button = document.createElement("button");
  button.textContent = label;
  button.onclick = () => workPhone()?.open(route);
  element("screens").append(button);
}
edition.onchange = start;
holder.onchange = start;
element("restart").onclick = start;
element("push").onclick = pressPush;
element("back").onclick = () => workPhone()?.emit("hardwareBackPress");
element("leave").onclick = () => setAway(true);
element("overview").onclick = () => setAway(true);
element("return").onclick = () => setAway(false);

/**
 * Without a stored choice both names are undefined, fail the two checks and leave the first
 * options selected. The same happens to an edition or phone that no longer exists.
 */
const [lastEdition, lastPhone] = JSON.parse(localStorage.getItem(CHOICE_KEY) ?? "[]");
if (lastEdition in EDITIONS) edition.value = lastEdition;
if (phones.some(({ phoneSn }) => phoneSn === lastPhone)) holder.value = lastPhone;
start();
