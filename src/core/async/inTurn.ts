/** The last step of each chain that still runs. */
const tails = new Map<string, Promise<void>>();

/**
 * Runs a step when every earlier step of the chain has ended, whether it succeeded or failed. The
 * caller gets its own step's outcome. A step that waits for another of its own chain never ends.
 */
export function inTurn<T>(chain: string, step: () => Promise<T>): Promise<T> {
  const run = (tails.get(chain) ?? Promise.resolve()).then(step);
  const tail = run.then(
    () => {},
    () => {},
  );
  tails.set(chain, tail);
  tail.then(() => {
    if (tails.get(chain) === tail) tails.delete(chain);
  });
  return run;
}
