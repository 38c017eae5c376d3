import { inTurn } from "../async/inTurn";
import { onAppStateChange } from "./appState";

/**
 * Whatever may open Android's dialog about permissions asks through here: React Native's activity
 * answers only who asked last, and everybody else would wait for ever. Look first what is granted:
 * that needs no turn.
 */
export async function askInTurn<T>(ask: () => Promise<T>): Promise<T> {
  const { answer } = await inTurn("permission dialog", async () => {
    const answer = ask();
    // An answer is lost when Android makes the activity anew. The dialog has gone all the same.
    await Promise.race([answer, appInFront()]);
    return { answer };
  });
  return answer;
}

/** Completes when the app comes to the front the next time. */
const appInFront = () =>
  new Promise<void>((resolve) => {
    const stop = onAppStateChange((state) => {
      if (state !== "active") return;
      stop();
      resolve();
    });
  });
