/*
 * Checks the bus by collecting the calls of its listeners in an array. The bus is shared by the
 * whole module and some listeners stay registered, so each test uses an event name of its own.
 */
import { expect, it } from "vitest";
import { EventBus } from "./events";

it("calls listeners in the order of registration, once for each registration, even if one fails", () => {
  const calls: string[] = [];
  const twice = () => void calls.push("twice");
  const failing = () => {
    throw new Error("a closed screen");
  };
  const last = (payload: string) => void calls.push(payload);
  EventBus.addListener("event", twice);
  EventBus.on("event", failing);
  EventBus.on("event", twice);
  EventBus.on("event", last);

  EventBus.emit("event", "payload");
  expect(calls).toEqual(["twice", "twice", "payload"]);

  EventBus.removeListener("event", twice);
  // This function does the same but is a different object, so nothing is removed and one "twice"
  // remains.
  EventBus.removeListener("event", () => void calls.push("twice"));
  EventBus.emit("event", "again");
  expect(calls.slice(3)).toEqual(["twice", "again"]);
});

it("lets a listener remove itself while the event is being sent", () => {
  const calls: string[] = [];
  const once = () => {
    calls.push("once");
    EventBus.removeListener("leaving", once);
  };
  EventBus.on("leaving", once);
  EventBus.on("leaving", () => void calls.push("next"));
  EventBus.emit("leaving");
  EventBus.emit("leaving");
  expect(calls).toEqual(["once", "next", "next"]);
});
