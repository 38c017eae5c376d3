/*
 * Lists the caller's assets, registers new accounts and chooses the default phone card. A new
 * account needs a screenshot that is already among the world's documents, and the same lookup
 * guards the route that reads counts from a picture. Phone cards cannot be added here, only picked
 * as default.
 */
import {
  type Call,
  type Fields,
  type Handlers,
  jsonParam,
  Malformed,
  Refusal,
  text,
} from "../../../call";
import {
  addAsset,
  assetRecord,
  assetsHeldBy,
  assetsOf,
  countsIn,
  KIND,
  PLATFORMS,
  platformOf,
  settleDefault,
} from "../../../world/assets/assets";
import type { World } from "../../../world/world";

function storedPicture(world: World, fields: Fields, name: string): string {
  const id = text(fields, name);
  if (!world.documents.has(id)) throw new Refusal("截图不存在，请重新上传");
  return id;
}

/**
 * Stores the platform's codeName as the source, not the name the client sent.
 */
function ofPlatform({ sourceName, sourceId, ...fields }: Fields) {
  const { codeName } = platformOf(sourceName, sourceId);
  return { source: codeName, bindMobile: text(fields, "bindMobile") };
}

function add(call: Call) {
  const { world, session } = call;
  const fields = jsonParam(call);
  const { assetType } = fields;
  if (assetType !== KIND.weChat && assetType !== KIND.source) {
    throw new Malformed("assetType: 2 or 3 expected");
  }
  // Rules out signs, fractions and an empty string, so that Number below gives a whole number and
  // not NaN.
  if (!/^\d+$/.test(text(fields, "friendsNum"))) throw new Malformed("friendsNum: digits expected");
  const asset = {
    staffId: session.staff.staffId,
    assetType,
    assetNumber: text(fields, "assetNumber"),
    authenticated: Number(fields.authenticated === 1),
    ...(fields.authenticated === 1 && { authenticateUser: text(fields, "authenticateUser") }),
    friendsNum: Number(fields.friendsNum),
    friendsNumPic: storedPicture(world, fields, "friendsNumPic"),
    ...(assetType === KIND.weChat
      ? { source: undefined, openChannels: Number(fields.openChannels === 1) }
      : ofPlatform(fields)),
  };
  // Searches the accounts of all employees, not just the caller's. The same number on another
  // platform is a different account; for WeChat the source is undefined on the new asset, so type
  // and number decide.
  const isKnown = assetsOf(world).some(
    (one) =>
      one.assetType === assetType &&
      one.assetNumber === asset.assetNumber &&
      one.source === asset.source,
  );
  if (isKnown) throw new Refusal("该账号已登记");
  return { id: addAsset(world, asset).id };
}

function setDefault(call: Call) {
  const { world, session } = call;
  const { id } = jsonParam(call);
  // Searching the caller's own cards means that another employee's card is refused like an unknown
  // one.
  const card = assetsHeldBy(world, session.staff.staffId, KIND.phone).find((one) => one.id === id);
  if (!card) throw new Refusal("手机卡不存在");
  settleDefault(world, card.staffId, card);
  return {};
}

export const myAssets: Handlers = {
  "tq-brivo-asset-myAsset": (call) => {
    jsonParam(call);
    return { rows: assetsHeldBy(call.world, call.session.staff.staffId).map(assetRecord) };
  },
  "tq-brivo-asset-addAsset": add,
  "tq-brivo-digitalAsset-setDefaultMobile": setDefault,
  "tq-brivo-dict-getPlatformDictList": () => ({ rows: PLATFORMS }),
  "tq-brivo-ocr-parseAccount": (call) =>
    countsIn(storedPicture(call.world, jsonParam(call), "docId")),
};
