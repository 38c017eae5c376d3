/**
 * Stands in for a server call. Its answers come when the test says so, in the order in which they
 * were asked for; `answer` and `fail` wait until the asker has dealt with them.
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
    /** It overtakes so many that were asked for earlier and still wait. */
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
