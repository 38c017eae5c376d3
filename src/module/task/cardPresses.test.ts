import { observable } from "mobx";
import { expect, it } from "vitest";
import { CardPresses } from "./cardPresses";

it("takes a press on another card only when it can have been meant for that card", () => {
  let now = 0;
  const listed = observable.set(["a", "b", "c"]);
  const presses = new CardPresses(() => now);
  const taken: [number, string][] = [];
  const press = (at: number, card: string) => {
    now = at;
    const run = () => new Promise<void>(() => taken.push([at, card]));
    presses.take({ card, isListed: () => listed.has(card), run });
  };

  press(0, "a");
  press(250, "b");
  press(300, "a");
  press(999, "b");
  press(1000, "b");
  now = 2000;
  listed.delete("a");
  press(2399, "c");
  press(2400, "c");
  // The phone's clock is set back.
  press(-9000, "b");
  expect(taken).toEqual([
    [0, "a"],
    [300, "a"],
    [1000, "b"],
    [2400, "c"],
    [-9000, "b"],
  ]);
});
