import { createContext, runInContext } from "node:vm";
import type { Any, Module } from "./bridge";

/** Node has these, the phone's engine doesn't. `Buffer` and `crypto` are in no new realm anyway. */
const LACKING = `
  delete Array.prototype.toSorted;
  delete Object.getPrototypeOf(Uint8Array.prototype).toSorted;
  delete Array.fromAsync;
  delete Object.groupBy;
  delete Map.groupBy;
  delete RegExp.escape;
  delete globalThis.Iterator;
  const iterators = Object.getPrototypeOf(Object.getPrototypeOf([].values()));
  for (const name of Object.getOwnPropertyNames(iterators)) delete iterators[name];
  for (const name of Object.getOwnPropertyNames(Intl)) {
    if (!["Collator", "DateTimeFormat", "NumberFormat"].includes(name)) delete Intl[name];
  }
`;

/** "2026/03/05" isn't a date on the phone, and "2026-3-5" is another moment there than in Node. */
const READ_OTHERWISE = /^\d{4}(\/|-\d-|-\d\d-\d(?!\d))/;

/** A realm with no more built-ins than the phone's engine has. */
export function phoneRealm(complain: (text: string) => void): Module {
  const realm = createContext({ TextEncoder, atob });
  runInContext(`{${LACKING}}`, realm);

  const check = (text: unknown) => {
    if (typeof text !== "string" || !READ_OTHERWISE.test(text)) return;
    complain(`The phone reads the date "${text}" in another way`);
  };
  const RealmDate: DateConstructor = runInContext("Date", realm);
  const { parse } = RealmDate;
  RealmDate.parse = (text) => {
    check(text);
    return parse(text);
  };
  realm.Date = new Proxy(RealmDate, {
    construct(target, args, derived) {
      check(args[0]);
      return Reflect.construct(target, args, derived);
    },
  });
  return realm;
}

/** Copies lists and records into a realm; functions and everything else stay as they are. */
export function copierInto(realm: Module): <T>(value: T) => T {
  const [list, record] = runInContext("[Array, Object]", realm);
  return function copy(value: Any): Any {
    if (Array.isArray(value)) return list.from(value, copy);
    if (value?.constructor !== Object) return value;
    return record.fromEntries(Object.entries(value).map(([key, field]) => [key, copy(field)]));
  };
}
