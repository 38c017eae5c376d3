/*
 * Opens the knowledge base in the web screen and gives that screen a button for sharing. A press
 * passes through share, which has sharedLink build the payload from address and title and hands it
 * to shareSvc.
 */
import { toast } from "@/core/look/toast";
import { NavigationService } from "@/core/navigation/NavigationService";
import { isFilledText } from "@/core/reading/answer";
import { envConfig } from "@/core/settings/config";
import { settings } from "@/core/settings/settings";
import { shareSvc } from "@/core/share/shareSvc";
import shareIcon from "@/resource/web/share.png";
import { EventList, mdByEventType } from "@/session/trackingEvents";

/** The knowledge base appends its own name to every title. */
const SITE_SUFFIX = " · Tarvo信息";

/** A page's title reads "name｜description". */
export const parseString = (title: string): string[] =>
  title.split("｜").map((part) => part.replace(SITE_SUFFIX, "").trim());

/** The link leads to the company's own page, which frames the document. */
export function sharedLink(url: string, pageTitle = "") {
  // Parts after a second "｜" are ignored. A missing title has become "", which splits into [""],
  // so the share title is then empty and the description falls back to the slogan.
  const [shareTitle = "", description] = parseString(pageTitle);
  // The address carries "?" and "=" of its own and must be encoded to stay one parameter of the
  // outer link.
  const docUrl = encodeURIComponent(`${url}?view=doc_embed`);
  return {
    type: 1,
    shareUrlLink: `${envConfig.crmH5}doc?docUrl=${docUrl}&title=${encodeURIComponent(shareTitle)}`,
    shareThumbUrl: settings.knowledgeBase.shareThumbUrl,
    shareTitle,
    shareDesc: description || settings.companySlogan,
  };
}

function share(url: string, page?: { title: string }): void {
  shareSvc.shareUrlLink(sharedLink(url, page?.title), (_result, message) => {
    if (isFilledText(message)) toast.show(message);
  });
}

export function openKnowledgeBase(): void {
  mdByEventType(EventList.homeToServe);
  NavigationService.navigate("WebScreen", {
    url: settings.knowledgeBase.url,
    title: "知识库",
    showCloseBtn: true,
    rightNav: [{ iconPath: shareIcon, onPress: share }],
  });
}
