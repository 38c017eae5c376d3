import { useEffect } from "react";
import type { Period } from "@/component/calendar/period";
import { useOwned } from "@/component/useOwned";
import { LoadedValue } from "@/core/async/LoadedValue";
import type { Envelope } from "@/core/http/jxFetch";
import { asNumber, asRecord } from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";

/** A request for the named counts of what was created in a range of days. */
export function countsOf<Name extends string>(
  call: (query: object) => Promise<Envelope>,
  ...names: Name[]
) {
  const read = asRecord(Object.fromEntries(names.map((name) => [name, asNumber])));
  return async ({ startDate, endDate }: Period) =>
    read(dataOf(await call({ createdDateBegin: startDate, createdDateEnd: endDate }))) as Partial<
      Record<Name, number>
    >;
}

/** The answer for the range, loaded again whenever the range changes. */
export function useInsight<Value>(
  fetch: (range: Period) => Promise<Value>,
  range: Period,
): LoadedValue<Value> {
  const answer = useOwned(() => new LoadedValue<Value>());
  useEffect(() => void answer.load(fetch(range), range), [answer, fetch, range]);
  return answer;
}
