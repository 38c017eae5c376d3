/*
 * Reads and saves the CRM tags of one contact on the caller's own phone. Both routes first check
 * the phone and the contact's owner, then answer with a snapshot of the tags, the catalogue and
 * their versions. A client sends these versions back when saving, and a save based on an outdated
 * snapshot is refused.
 */
import { type Call, type Handlers, list, Malformed, Refusal, text } from "../call";
import { CONTACT, type Contact, findContact } from "../world/contacts";
import { crmTagsOf, tagContact, tagsOfContact } from "../world/crmTags";
import { deviceOf } from "../world/sessions";
import { isOwnPhone } from "./contactFields";

const noRight = (msg: string) => new Refusal(msg, { code: -1401 });
const outdated = (msg: string) => new Refusal(msg, { code: -1410 });

function taggedContact(call: Call): Contact {
  const { world, session, body } = call;
  if (!isOwnPhone(call)) throw noRight("工作机与登录信息不一致");
  const contact = findContact(world, text(body, "wxContactId"));
  // An unknown contact gives undefined here, which differs from the caller's id, so it is refused
  // like someone else's.
  if (contact?.staffId !== session.staff.staffId) throw noRight("无权查看该好友的标签");
  return contact;
}

function snapshot({ world, session }: Call, contact: Contact) {
  const isMivra = deviceOf(world, session.phoneSn).providerType === "MVR";
  // Groups and phones of other providers get a snapshot that cannot be edited, so a save stops at
  // the check of canEdit, before the null scope is compared.
  if (!isMivra || contact.contactType === CONTACT.group) {
    return { supported: false, canEdit: false, tagScopeRef: null };
  }
  const { scopeRef, catalog, catalogVersion, readers } = crmTagsOf(world);
  const { tagIds, version } = tagsOfContact(world, contact);
  return {
    supported: true,
    canEdit: !readers.has(session.staff.staffId),
    crmTags: catalog.filter(({ id }) => tagIds.includes(id)),
    catalog,
    version,
    catalogVersion,
    tagScopeRef: scopeRef,
  };
}

function save(call: Call) {
  const { world, body } = call;
  const contact = taggedContact(call);
  const held = snapshot(call, contact);
  if (!held.canEdit) throw noRight("你没有编辑标签的权限");
  if (text(body, "expectedTagScopeRef") !== held.tagScopeRef) {
    throw outdated("标签账套已切换，请刷新后重新选择");
  }
  if (body.expectedCatalogVersion !== held.catalogVersion) {
    throw outdated("可选标签已更新，请刷新后重新选择");
  }
  if (body.expectedVersion !== held.version) throw outdated("标签已被修改，请刷新后重新选择");
  // All ids are looked up before anything is stored, so one unknown id refuses the whole request
  // and leaves the tags as they were.
  const tagIds = list(body, "tagIds").map((id) => {
    const tag = crmTagsOf(world).catalog.find((one) => one.id === id);
    if (!tag) throw new Malformed("tagIds: not in the catalog");
    return tag.id;
  });
  tagContact(world, contact, tagIds);
  // Taken again, because the earlier snapshot still holds the tags and version from before the
  // save.
  return snapshot(call, contact);
}

export const crmTags: Handlers = {
  "/api/workphone/crm-tags/contact/get": (call) => snapshot(call, taggedContact(call)),
  // A repeat gets the first answer before any check, because the save itself changed the version.
  "/api/workphone/crm-tags/contact/save": (call) =>
    call.once(text(call.body, "requestId"), () => save(call)),
};
