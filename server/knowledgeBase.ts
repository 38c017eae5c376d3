import type { OpenHandlers } from "./call";
import { send } from "./companyPages";
import { file } from "./reply";
import { garmentPng } from "./samples/png";

/** One page of the company's knowledge base, and the picture beside a link to it. */
export const knowledgeBase: OpenHandlers = {
  "GET /knowledge/": send("knowledge.html", "text/html"),
  "GET /knowledge/thumb.png": () =>
    file(garmentPng({ width: 120, height: 120, colour: "#2c5de8" }), "image/png"),
};
