import type { OpenCall, OpenHandlers } from "./call";
import { send } from "./companyPages";
import { momentsOf } from "./world/moments";
import { LEVEL, staffOf } from "./world/people";

const ROLES: Record<number, string> = {
  [LEVEL.staff]: "sales",
  [LEVEL.operator]: "operator",
  [LEVEL.manager]: "manager",
  [LEVEL.boss]: "boss",
};

/** The phones to choose from, each with the last Moments delivery that it got. */
const phones = ({ world }: OpenCall) =>
  world.devices.map(({ phoneSn, staffId, providerName }) => {
    const { name, level } = staffOf(world, staffId);
    const delivery = momentsOf(world).deliveries.findLast((one) => one.phoneSn === phoneSn);
    return {
      phoneSn,
      label: [name, ROLES[level], providerName].filter(Boolean).join(" · "),
      deliveryId: delivery?.deliveryId,
    };
  });

/**
 * A page for a desktop browser: the app in a frame the size of a phone, and beside it controls for
 * what happens outside the app, such as a push. The app doesn't know about this page.
 */
export const desk: OpenHandlers = {
  "GET /desk/": send("desk.html", "text/html"),
  "GET /desk/desk.js": send("desk.js", "text/javascript"),
  "GET /desk/phone": send("deskPhone.html", "text/html"),
  "GET /desk/phones": phones,
};
