/*
 * Adds a message to the chat with the member's first friend, then opens the record at that message
 * and expects its text.
 */
import { friendsOf } from "../../server/world/contacts";
import { say } from "../../server/world/messages";
import { first, type Samples } from "../samples";

export const samples: Samples = {
  ChatRecordModal(world, staffId) {
    const friend = first(friendsOf(world, staffId));
    const { text, msgId } = say(world, friend, { sent: false, text: "再拿二十件" });
    return { params: { wxContactId: friend.wxContactId, anchorMessageId: msgId }, shows: text };
  },
};
