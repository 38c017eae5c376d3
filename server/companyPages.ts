import { readFile } from "node:fs/promises";
import { resolve } from "node:path";
import type { OpenHandlers } from "./call";
import { file } from "./reply";

/** Relative to the working directory: whatever starts the server runs in the project's folder. */
const pages = resolve("server/pages");

export const send = (name: string, type: string) => async () =>
  file(await readFile(`${pages}/${name}`), `${type}; charset=utf-8`);

/** The company's web pages, under each address that an edition of the app gives them. */
export const companyPages: OpenHandlers = Object.fromEntries(
  ["/crm-mini/phone/", "/crm/test/", "/crm/prod/"].flatMap((base) => [
    [`GET ${base}`, send("company.html", "text/html")],
    [`GET ${base}company.js`, send("company.js", "text/javascript")],
    [`GET ${base}followUp.js`, send("followUp.js", "text/javascript")],
  ]),
);
