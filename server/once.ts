import { type Fields, Refusal } from "./call";

/** Keeps one answer for each key, so that a repeated request has no second effect. */
export function onlyOnce() {
  const answers = new Map<string, { body: string; answer: unknown }>();
  return <T>(key: string, body: Fields, effect: () => T): T => {
    const asked = JSON.stringify(body);
    const first = answers.get(key);
    if (!first) {
      const answer = effect();
      answers.set(key, { body: asked, answer });
      return answer;
    }
    if (first.body !== asked) throw new Refusal("同一请求标识对应了不同内容");
    return first.answer as T;
  };
}
