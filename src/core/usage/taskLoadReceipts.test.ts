/*
 * Records and uploads receipts against a scripted `post` and fake timers, then reads localStorage
 * directly to see which proofs are still kept. The login saved before each test is the one
 * receipts must name, since `recordTaskLoad` drops those of another session. Recording returns
 * before anything is written, so a test has to `settle` before it looks at storage or requests.
 */
import { afterEach, beforeEach, expect, it, vi } from "vitest";
import { deviceStorage } from "../platform/storage";
import { appStorage } from "../storage/appStorage";
// Loaded here because fake timers don't wait for the dynamic import.
import "../text/sha256";
import { acceptedTaskIds, createTaskLoadReceipts } from "./taskLoadReceipts";

const KEY = "employee_task_load_receipts_v1";
const stored = () =>
  JSON.parse(localStorage.getItem(KEY) ?? "[]").map(
    ({ event }: { event: { proof: string } }) => event.proof,
  );
const proof = (token: string) => ({ phoneSn: "SN 1", token, ids: ["7", "8", "9"] });
const settle = (ms = 0) => vi.advanceTimersByTimeAsync(ms);

const accepted = { code: 0, data: { accepted: true } };
const refused = { code: 0, data: { accepted: false, reasonCode: "BUSY" } };
const invalid = { code: -1, data: { reasonCode: "TASK_LOAD_OBSERVATION_INVALID" } };

/**
 * Once the answers run out, `post` gives undefined, which settles nothing, so the receipts stay
 * stored.
 */
function receiptsWith(...answers: unknown[]) {
  const post = vi.fn(async (..._request: unknown[]) => answers.shift());
  return { post, ...createTaskLoadReceipts({ storage: deviceStorage, post }) };
}

beforeEach(async () => {
  vi.useFakeTimers();
  localStorage.clear();
  await appStorage.save({ key: "lastloginuser", data: { data: { sessionId: "s/1" } } });
});
afterEach(() => void vi.useRealTimers());

it("matches shown rows with the proof's ids, which count only as strings", () => {
  // The number 9 in the proof finds no match although "9" is shown, while the shown number 8
  // matches "8".
  expect(acceptedTaskIds(["7", "8", "9", 9], [8, null, undefined, "9"])).toEqual(["8", "9"]);
});

it("repeats a receipt until the server has settled it, then sends the next at once", async () => {
  const { post, recordTaskLoad } = receiptsWith(refused, undefined, accepted, invalid);
  recordTaskLoad("s/1", proof("a"), [8]);
  // The same proof again is ignored, so the request below still carries only the id "8".
  recordTaskLoad("s/1", proof("a"), [9]);
  recordTaskLoad("s/1", proof("b"), []);
  await settle();
  expect(stored()).toEqual(["a", "b"]);
  expect(post.mock.calls[0]?.slice(1)).toEqual([
    "/api/workphone/tab/task/plan/load-receipt",
    { sessionId: "s/1", phoneSn: "SN 1" },
    { proof: "a", opportunityIds: ["8"], appVersion: "1.0.0" },
  ]);
  // "a" is refused at once, gets no answer after 60 s and is accepted after 120 s; "b" follows
  // without a wait, which makes four requests.
  await settle(121_000);
  expect(stored()).toEqual([]);
  expect(post).toHaveBeenCalledTimes(4);
});

it("drops what belongs to another session or proves nothing", async () => {
  const { post, recordTaskLoad } = receiptsWith();
  recordTaskLoad("another", proof("a"), []);
  // One character longer than the longest proof that is kept.
  recordTaskLoad("s/1", proof("x".repeat(8193)), []);
  recordTaskLoad("s/1", { ...proof("a"), phoneSn: "" }, []);
  recordTaskLoad("s/1", undefined, []);
  await settle();
  expect(post).not.toHaveBeenCalled();
});

// The entries null and 7 form a valid list but have no `queuedAt`, so the age filter drops them.
it.each(["{half a li", '{"no":"list"}', "[null,7]"])(
  "starts afresh after a damaged store: %s",
  async (text) => {
    localStorage.setItem(KEY, text);
    const { recordTaskLoad } = receiptsWith(refused);
    recordTaskLoad("s/1", proof("a"), []);
    await settle();
    expect(stored()).toEqual(["a"]);
  },
);

it("keeps the newest receipts of a login and makes room at the expense of others", async () => {
  const receipt = (namespace: string, token: number) => ({
    namespace,
    event: { proof: token, queuedAt: Date.now() },
  });
  const others = Array.from({ length: 150 }, (_, token) => receipt("other", token));
  localStorage.setItem(KEY, JSON.stringify(others));
  const { recordTaskLoad } = receiptsWith();
  for (let token = 0; token < 101; token += 1) recordTaskLoad("s/1", proof(`own ${token}`), []);
  await settle();
  expect(stored()).toHaveLength(200);
  // Of the 101 own receipts the last 100 stay, which leaves room for 100 of the 150 others,
  // numbers 50 to 149.
  expect([stored()[0], stored()[100], stored()[199]]).toEqual([50, "own 1", "own 100"]);
});
