/*
 * Drives real LatestLoads objects through newer loads, disposal and a login change, reading `late`
 * and the shared `toast.current` to see what each of them ends.
 */
import { expect, it } from "vitest";
import { toast } from "../look/toast";
import { raiseLoginCount } from "../storage/login";
import { LatestLoads } from "./latest";

it("a newer load, the owner's end or another login makes a load late", () => {
  const loads = new LatestLoads();
  const first = loads.begin();
  const nextPage = loads.join();
  expect([first.late, nextPage.late]).toEqual([false, false]);

  const second = loads.begin();
  expect([first.late, nextPage.late, second.late]).toEqual([true, true, false]);
  raiseLoginCount();
  expect(second.late).toBe(true);

  const third = loads.begin();
  loads.dispose();
  expect(third.late).toBe(true);
});

it("a load that ends or is late removes its own loading toast, and no other", async () => {
  const never = new Promise(() => {});
  const [left, right] = [new LatestLoads(), new LatestLoads()];
  left.begin().underToast(never);
  // Its toast ends with the resolved request, so what is still shown belongs to `left`.
  await right.begin().underToast(Promise.resolve());
  expect(toast.current?.kind).toBe("loading");
  left.begin();
  expect(toast.current).toBeNull();

  const load = right.begin();
  load.underToast(never, "刷新中");
  expect(toast.current?.text).toBe("刷新中");
  right.dispose();
  // The load is late by now, so underToast hands back the request without holding a toast.
  load.underToast(never);
  expect(toast.current).toBeNull();
});
