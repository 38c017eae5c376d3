/*
 * Checks what a save of the form sends or objects to, and when entered values survive. Unsaved
 * forms stay as drafts in a map shared by the whole module, so each subject gets a task of its
 * own, and a reopening is played by constructing a second store with the same scope and subject.
 * The last table checks the warning for a chosen day without a store.
 */
import { describe, expect, it, vi } from "vitest";
import type { PlanActionEntry } from "../protocol/planEntry";
import { planItem } from "../protocol/planItem";
import { FollowupFormStore } from "./FollowupFormStore";
import { dayWarning, type FollowupSubject, type FollowupValues } from "./followupValues";

/**
 * Counts up so that no two subjects share a `planTaskRef`; otherwise a test could start from the
 * draft of an earlier one.
 */
let made = 0;
function subjectWith(more: Partial<FollowupSubject> = {}): FollowupSubject {
  // 16:30 UTC is 00:30 on 2 May in Shanghai, so a form on this subject starts with the day
  // 2024-05-02.
  const followup = {
    nextCheckAt: "2024-05-01T16:30:00Z",
    lastAction: { note: "等回话" },
    proposal: { kind: "APPOINTMENT", proposalId: "p" },
  };
  return { item: planItem({ planTaskRef: `t${made++}`, card: {}, followup }), ...more };
}

const pendingOperation = { payload: { confirmedContact: true } } as PlanActionEntry;
const asked = { nextCheckAt: "2024-05-02T00:00:00.000+08:00", note: "" };
const warehouse = { waitingType: "WAIT_WAREHOUSE" } as const;

// The last column is the form's message or the payload sent. A proposal's id goes along only if it
// is the subject's present one: "p" does, "older" is left out, and a reminder-only save drops it
// anyway. In the final row the open write's true beats the form's false.
it.each<[Partial<FollowupSubject>, Partial<FollowupValues>, object | string]>([
  [{}, { day: "" }, "请选择这次进展"],
  [{}, { ...warehouse, day: "2023-02-29" }, "请选择跟进日期"],
  [{}, { ...warehouse, note: " ".repeat(2001) }, "备注不能超过2000字"],
  [{ reminderOnly: true }, { acceptedProposalId: "p" }, { ...asked, note: "等回话" }],
  [
    {},
    { waitingType: "APPOINTMENT", note: "  ", acceptedProposalId: "p" },
    { ...asked, waitingType: "APPOINTMENT", confirmedContact: true, acceptedProposalId: "p" },
  ],
  [
    {},
    { ...warehouse, confirmedContact: true, acceptedProposalId: "older" },
    { ...asked, ...warehouse, confirmedContact: false },
  ],
  [
    { canConfirmContact: true },
    { ...warehouse, confirmedContact: true },
    { ...asked, ...warehouse, confirmedContact: true },
  ],
  [
    { canConfirmContact: true, pendingOperation },
    { ...warehouse, confirmedContact: false },
    { ...asked, ...warehouse, confirmedContact: true },
  ],
])("saves its values, or says what is missing (%#)", async (more, values, expected) => {
  const subject = subjectWith(more);
  const form = new FollowupFormStore("me", subject, () => {});
  const onSave = vi.fn(async (_values: object) => true);
  form.change(values);
  // The second call finds `saving` set and returns at once, so valid values are sent once, not
  // twice.
  await Promise.all([form.save(subject, onSave), form.save(subject, onSave)]);
  const said = [form.message, ...onSave.mock.calls.flat()].filter(Boolean);
  expect(said).toEqual([expected]);
});

describe("what was entered", () => {
  function filled(scope = "me", subject = subjectWith()) {
    const onClose = vi.fn();
    const form = new FollowupFormStore(scope, subject, onClose);
    form.change({ ...warehouse, note: "写了一半" });
    const reopened = (as = scope, more = {}) =>
      new FollowupFormStore(as, { ...subject, ...more }, onClose).values.note;
    return { form, subject, reopened, onClose };
  }

  it("outlives a failed save and the form, for the same employee and mode", async () => {
    const { form, subject, reopened } = filled();
    await form.save(subject, () => Promise.reject(new Error()));
    expect(form).toMatchObject({ saving: false, message: "保存未成功，请重试；填写内容已保留" });
    form.dispose();
    expect([reopened(), reopened("other"), reopened("me", { reminderOnly: true })]).toEqual([
      "写了一半",
      "",
      "等回话",
    ]);
  });

  // 16:00 UTC on 9 May is midnight on 10 May in Shanghai: the reminder has moved, so the entered 4
  // May and its proposal go. In the first row it still stands at 2 May, and both stay.
  it.each([
    ["2024-05-01T16:30:00Z", "2024-05-04", "p"],
    ["2024-05-09T16:00:00Z", "2024-05-10", undefined],
  ])("comes back, but no day from before the reminder was moved (%#)", (at, day, adopted) => {
    const { form, subject } = filled("me", subjectWith({ pendingOperation }));
    form.change({ day: "2024-05-04", acceptedProposalId: "p" });
    const item = { ...subject.item, followup: { nextCheckAt: at } };
    const { values } = new FollowupFormStore("me", { item }, () => {});
    expect(values).toMatchObject({ ...warehouse, day, confirmedContact: false });
    expect(values.acceptedProposalId).toBe(adopted);
    form.follow({ item });
    expect(form.values.day, "in an open form too").toBe(day);
  });

  // The save notes 4 May as a sent day, so a reminder that later arrives at 4 May doesn't displace
  // the entered 7 May. In the second row the new form has no draft to start from but still
  // inherits the sent days.
  it.each([
    ["whose answer was lost", () => Promise.reject(new Error())],
    ["after which the list didn't reload", async () => true],
  ])("stays when the reminder moves by an earlier save, %s", async (_, onSave) => {
    const { form, subject } = filled();
    form.change({ day: "2024-05-04" });
    await form.save(subject, onSave);
    const next = new FollowupFormStore("me", subject, () => {});
    next.change({ day: "2024-05-07" });
    next.follow({ item: { ...subject.item, followup: { nextCheckAt: "2024-05-03T16:00:00Z" } } });
    expect(next.values.day).toBe("2024-05-07");
  });

  it("is forgotten after a save, also one that ends when the form has gone", async () => {
    for (const goesEarly of [false, true]) {
      const { form, subject, reopened, onClose } = filled();
      const saving = form.save(subject, async () => true);
      // Disposing drops `onClose`, so it isn't called, but the save under way still marks the form
      // as saved.
      if (goesEarly) form.dispose();
      await saving;
      expect(onClose).toHaveBeenCalledTimes(goesEarly ? 0 : 1);
      form.dispose();
      expect(reopened()).toBe("");
    }
  });

  it("is kept for the hundred newest forms, and never without a scope", () => {
    const forms = [filled(""), ...Array.from({ length: 101 }, () => filled())];
    for (const { form } of forms) form.dispose();
    const [nobodys, oldest, second] = forms;
    // The order matters: reopening the oldest adds a form beyond the hundred and would push out
    // the second if that hadn't been reopened before.
    expect([second, oldest, nobodys].map((one) => one?.reopened())).toEqual(["写了一半", "", ""]);
  });
});

it.each([
  ["2024-05-02", true, ""],
  ["", true, ""],
  ["2024-05-01", true, "日期已到，保存后会在往期跟踪提醒。"],
  ["2024-05-01", false, "所选跟进日期是今天。"],
  ["2024-04-30", false, "所选跟进日期已过。"],
])("on 1 May, the day %j (tracking: %s) gets the warning %j", (day, tracking, warning) => {
  expect(dayWarning(day, "2024-05-01", tracking)).toBe(warning);
});
