import { SimulatedPhone } from "../../src/core/platform/workPhone.web";
import type { Any, Bridge, Module } from "./bridge";
import { readContract } from "./contract";

/** What the app logs for an uncaught error, or for a bug in its own code that it has caught. */
const SCRIPT_ERROR = /js error|\b(Type|Reference|Range|Syntax)Error\b|^loading a screen/;

/**
 * The modules of the contract, answered by the browser form's simulated phone. A module that it
 * lacks is missing here too.
 */
export function workPhoneModules({ own, emit, complain }: Bridge): Record<string, Module | null> {
  const phone = new SimulatedPhone();
  phone.emit = emit;
  phone.answer("LogRecorder", "log", (_type: number, text: string) => {
    if (SCRIPT_ERROR.test(text)) complain(`Logged: ${text}`);
  });

  const answering = (arg: Any) =>
    typeof arg === "function" ? (...answer: unknown[]) => arg(...answer.map(own)) : arg;

  function call(module: string, method: string, wanted: number, args: unknown[]): unknown {
    if (args.length !== wanted) {
      complain(`${module}.${method} got ${args.length} arguments and takes ${wanted}`);
    }
    const answer = phone.call(module, method, args.map(answering));
    return answer instanceof Promise ? answer.then(own) : own(answer);
  }

  function moduleOf(name: string, methods: Map<string, number>): Module | null {
    if (!phone.module(name)) return null;
    const module: Module = { addListener() {}, removeListeners() {} };
    for (const [method, wanted] of methods) {
      module[method] = (...args: unknown[]) => call(name, method, wanted, args);
    }
    return module;
  }

  return Object.fromEntries(
    Array.from(readContract(), ([name, methods]) => [name, moduleOf(name, methods)]),
  );
}
