import type { World } from "./world";

/**
 * State that one feature keeps in every world, made when it is first asked for:
 *
 *     export const tasksOf = worldPart((sample) => sampleTasks(sample));
 *     tasksOf(world).push(task);
 *
 * `make` doesn't get the live world but a copy of its initial state, with the clock stopped and
 * other parts untouched. So a part is the same whenever it is first asked for, whatever a test or
 * a user has done by then. Keep the ids of the copy's records, not the records themselves. The
 * copy is read-only, except that it can store documents: code that adds to the shared records
 * belongs in `samples.ts`.
 */
export function worldPart<State extends object>(
  make: (sample: World) => State,
): (world: World) => State {
  const made = new WeakMap<World, State>();
  return (world) => {
    const state = made.get(world) ?? make(world.asItBegan());
    made.set(world, state);
    return state;
  };
}
