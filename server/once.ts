import { type OnceOptions, type Outcome, Refusal } from "./call";
import { Reply } from "./reply";

/**
 * Remembers the outcome of each idempotency key, so that a repeated request has no second effect
 * and a refused one stays refused. A malformed request leaves its key unused. Effects are
 * synchronous.
 */
export class OnceKeys {
  private readonly known = new Map<string, { content: string; outcome: Outcome }>();

  run<T>(key: string, effect: () => T, options: OnceOptions = {}): T {
    const content = JSON.stringify(options.content);
    const first = this.known.get(key) ?? { content, outcome: outcomeOf(effect) };
    this.known.set(key, first);
    if (first.content !== content) {
      throw options.conflict ?? new Refusal("同一请求标识对应了不同内容");
    }
    if (first.outcome.refusal) throw first.outcome.refusal;
    return first.outcome.answer as T;
  }

  outcomeOf(key: string): Outcome | undefined {
    return this.known.get(key)?.outcome;
  }
}

function outcomeOf(effect: () => unknown): Outcome {
  try {
    const answer = effect();
    // A copy, so that the first answer stays the same when the world's records change.
    return { answer: answer instanceof Reply ? answer : structuredClone(answer) };
  } catch (error) {
    if (error instanceof Refusal) return { refusal: error };
    throw error;
  }
}
