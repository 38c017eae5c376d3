type Start = () => Promise<unknown>;

let startPush: Start = async () => {};

/** Push messages are a feature above this layer, which says here how they start; without it none do. */
export function providePushMessages(start: Start): void {
  startPush = start;
}

/** Registers the phone for the push messages of the user who has just logged in. */
export async function startPushMessages(): Promise<void> {
  await startPush();
}
