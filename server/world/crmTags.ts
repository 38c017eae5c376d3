/*
 * Keeps the tags that staff give to contacts, along with the catalog they choose from. `crmTagsOf`
 * sets up a world's sample state, and the other functions read it or change it in place, so they
 * rely on getting the same object for the same world. Version numbers rise with each change, one
 * for the catalog and one for each contact.
 */
import { createHash } from "node:crypto";
import { isBound } from "./bindings";
import type { Contact } from "./contacts";
import { worldPart } from "./part";
import { company } from "./people";
import { pick } from "./pick";
import { characterOf } from "./portraits";
import type { World } from "./world";

export interface CrmTag {
  id: string;
  name: string;
  version: number;
}

export interface ContactTags {
  tagIds: string[];
  /** Rises with each save. */
  version: number;
}

/** The tags that the staff keep by hand. */
interface CrmTags {
  scopeRef: string;
  catalog: CrmTag[];
  catalogVersion: number;
  /** By contact id. */
  contacts: Map<string, ContactTags>;
  /** The staff who may only read. */
  readers: Set<number>;
}

const NAMES = [
  ...["VIP客户", "爱拿新款", "回款及时", "价格敏感", "需要重点跟进", "实体店", "直播带货"],
  ...["连锁多店", "换季大单", "常补单", "可以赊账", "要求发顺丰", "喜欢先看样衣再下大单"],
];

/**
 * The same account set gives the same reference, and the name itself doesn't appear in it.
 */
const tagScopeRef = (accountSet: string): string =>
  `crm-tag-scope-v1:${createHash("sha256").update(accountSet).digest("hex")}`;

export const crmTagsOf = worldPart((sample): CrmTags => {
  const catalog = NAMES.map((name, n) => ({ id: String(n + 1), name, version: 1 }));
  const tagged = sample.contacts.filter((one) => isBound(sample, one));
  const tagIds = (one: Contact, n: number) => {
    // `n` counts bound contacts, and the first four keep at most 3, 1, 0 and 2 of their tags.
    // Names missing from the catalog drop out below, and the ids come in catalog order.
    const names = characterOf(one).staffTags.slice(0, pick([3, 1, 0, 2], n));
    return catalog.filter(({ name }) => names.includes(name)).map(({ id }) => id);
  };
  return {
    scopeRef: tagScopeRef(company.name),
    catalog,
    catalogVersion: 1,
    contacts: new Map(
      tagged.map((one, n) => [one.wxContactId, { tagIds: tagIds(one, n), version: 1 }]),
    ),
    readers: new Set(),
  };
});

/**
 * Version 0 means never saved, unlike a contact whose tags were saved as an empty list, which has
 * version 1 or higher.
 */
export const tagsOfContact = (world: World, { wxContactId }: Contact): ContactTags =>
  crmTagsOf(world).contacts.get(wxContactId) ?? { tagIds: [], version: 0 };

/**
 * Replaces the whole list instead of adding to it. A first save gives version 1; a sample contact
 * goes from 1 to 2.
 */
export function tagContact(world: World, contact: Contact, tagIds: string[]): void {
  const version = tagsOfContact(world, contact).version + 1;
  crmTagsOf(world).contacts.set(contact.wxContactId, { tagIds, version });
}

/** Adds a tag to choose from, as the company's office does. */
export function addCrmTag(world: World, name: string): CrmTag {
  const tags = crmTagsOf(world);
  // Ids are positions counted from 1, so the first tag added to the 13 samples becomes "14". They
  // stay unique as long as no tag is removed from the catalog.
  const tag = { id: String(tags.catalog.length + 1), name, version: 1 };
  tags.catalog.push(tag);
  tags.catalogVersion += 1;
  return tag;
}
