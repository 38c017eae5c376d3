/*
 * Mounts the text field in a DOM and follows its focus and its ref through a changed value, a
 * changed ref and the unmount.
 */
import { act, render } from "@testing-library/react";
import { createRef, type Ref } from "react";
import { expect, it, vi } from "vitest";
import { TextInput, type TextInputHandle } from "./Text";

it("keeps the focus through new values and refs, and unmounts without a blur event", () => {
  const onBlur = vi.fn();
  const release = vi.fn();
  const field = (value: string, ref: Ref<TextInputHandle>) => (
    <TextInput value={value} onBlur={onBlur} ref={ref} />
  );
  const first = createRef<TextInputHandle>();
  const { rerender, unmount } = render(field("1", first));
  act(() => first.current?.focus());
  const focused = document.activeElement;
  expect(focused).toBe(first.current);

  const second = vi.fn(() => release);
  // The handle is set again although its dependency list is empty, because React adds the ref
  // itself to the dependencies.
  rerender(field("12", second));
  expect([first.current, document.activeElement]).toEqual([null, focused]);
  expect(second).toHaveBeenCalledExactlyOnceWith(focused);

  // `second` returned `release`, so React calls that as the ref's cleanup.
  unmount();
  expect(release).toHaveBeenCalledOnce();
  expect(onBlur).not.toHaveBeenCalled();
});
