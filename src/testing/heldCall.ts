/**
 * Stands in for a server call whose answers the test releases, by default in the order of the
 * requests. `answer` and `fail` wait until the caller has handled the outcome.
 */
export function heldCall<Request, Answer>() {
  const requests: Request[] = [];
  const waiting: { resolve: (answer: Answer) => void; reject: (error: Error) => void }[] = [];
  const dealtWith = () => new Promise<void>((done) => setTimeout(done));
  return {
    requests,
    call: (request: Request) => {
      requests.push(request);
      return new Promise<Answer>((resolve, reject) => waiting.push({ resolve, reject }));
    },
    /** Answers the oldest waiting request, or skips the first `overtakes` of them. */
    answer: (answer: Answer, overtakes = 0) => {
      waiting.splice(overtakes, 1)[0]?.resolve(answer);
      return dealtWith();
    },
    fail: () => {
      waiting.shift()?.reject(new Error("网络异常"));
      return dealtWith();
    },
  };
}
