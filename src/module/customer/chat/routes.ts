import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    ChatRecordModal: {
      wxContactId: Id;
      /** What the copy button copies. */
      wxAccount?: string | undefined;
      /** The title of a group chat. */
      nickname?: string | undefined;
      /** Openers hand it on with the contact; the sheet shows none. */
      avatar?: string | undefined;
      hideCopy?: boolean;
      isGroup?: boolean;
      /** The message to go to. Without it the chat opens at its newest message. */
      anchorMessageId?: string | undefined;
      /** What that message is called: "拿货原文" unless told otherwise. */
      anchorLabel?: string | undefined;
    };
  }
}

export const chatRecordRoute: RouteEntry<"ChatRecordModal"> = {
  name: "ChatRecordModal",
  load: () => import("./viewer/ChatRecordModal").then((file) => file.ChatRecordModal),
  options: { presentation: "transparentModal", animation: "none", gestureEnabled: false },
  getId: ({ params }) => `${params?.wxContactId}/${params?.anchorMessageId ?? "latest"}`,
};
