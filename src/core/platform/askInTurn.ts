import { inTurn } from "../async/inTurn";
import { onAppStateChange } from "./appState";

/**
 * Everything that may open Android's permission dialog goes through here, one at a time: React
 * Native's activity answers only the latest request, and earlier ones would wait for ever. Check
 * first whether the permission is granted: that needs no turn.
 */
export async function askInTurn<T>(ask: () => Promise<T>): Promise<T> {
  const { answer } = await inTurn("permission dialog", async () => {
    const answer = ask();
    // If Android recreates the activity, the answer is lost, but the dialog has closed too.
    await Promise.race([answer, appInFront()]);
    return { answer };
  });
  return answer;
}

/** Resolves when the app next comes to the foreground. */
const appInFront = () =>
  new Promise<void>((resolve) => {
    const stop = onAppStateChange((state) => {
      if (state !== "active") return;
      stop();
      resolve();
    });
  });
