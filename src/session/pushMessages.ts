type Start = () => Promise<unknown>;

let startPush: Start = async () => {};

/** Push messages belong to a feature above this layer, which sets here how to start them. */
export function providePushMessages(start: Start): void {
  startPush = start;
}

/** Registers the phone for the push messages of the user who has just logged in. */
export async function startPushMessages(): Promise<void> {
  await startPush();
}
