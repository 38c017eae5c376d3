/*
 * Tests the input dialog, the picture field and the messages on leaving a line, through rendered
 * components and their accessible names. The dialog and the toast keep their state in modules, so
 * the hooks around each test move the clock on, reset the toast and close what is open. Choosing
 * and uploading pictures is replaced by spies, which lets a test decide when the album answers and
 * whether an upload fails.
 */
import { act, fireEvent, render, screen } from "@testing-library/react";
import { afterEach, beforeEach, describe, expect, it, vi } from "vitest";
import { ImageChooser } from "@/component/form/image/ImageChooser";
import { ImageUploader } from "@/component/form/image/ImageUploader";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { toast } from "@/core/look/toast";
import type { PickedImage } from "@/core/platform/types";
import { workPhone } from "@/core/platform/workPhone.web";
import { ACCOUNTS, type AccountLine } from "../accounts";
import { EAccountType } from "../enums";
import { LineControl } from "./FormLine";
import { InputDlg, type InputDlgProps } from "./InputDlg";
import { SelectImageItem } from "./SelectImageItem";

/**
 * The async `act` also lets promises started by the press settle before the test goes on.
 */
const press = (name: string) =>
  act(async () => void fireEvent.click(screen.getByRole("button", { name })));
/**
 * Replaces the whole text in one change, and needs exactly one text box on the screen.
 */
const type = (value: string) =>
  fireEvent.change(screen.getByRole("textbox"), { target: { value } });

/**
 * The dialog ignores a call within a second of the last opening, and remembers that opening across
 * tests. Starting each test five seconds later keeps one test from blocking the next.
 */
let now = Date.now();
beforeEach(() => {
  now += 5000;
  vi.useFakeTimers({ now });
  toast.show("");
});
afterEach(() => {
  // `dismiss` can be passed on its own because it does not use `this`.
  act(InputDlg.dismiss);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

describe("the input dialog", () => {
  function show(props: Partial<InputDlgProps>) {
    const onConfirm = vi.fn();
    render(<OverlayHost />);
    act(() => InputDlg.show({ ...props, onConfirm }));
    return onConfirm;
  }

  // The first press meets the unchanged default and the second an incomplete number, so neither
  // confirms. The second `show` comes at the same faked time and is ignored; had it opened, its
  // empty `onConfirm` would have taken the answer.
  it("requires a changed phone number, and opens once for a double tap", async () => {
    const onConfirm = show({ defaultText: 13800000001 });
    act(() => InputDlg.show({ onConfirm() {} }));
    await press("确认");
    type("138");
    await press("确认");
    type("13800000002");
    await press("确认");
    expect(onConfirm.mock.calls).toEqual([["13800000002"]]);
  });

  // The first text loses the special space inside it but keeps the plain ones around it, and
  // passes the limits because it is no number. "-1" is also below 5, but the check against 0 comes
  // first and gives its own message.
  it.each([
    [" 不\u2006用了 ", [[" 不用了 "]], undefined],
    ["-1", [], "不能小于0"],
    ["4", [], "件数不能小于5"],
    ["5", [["5"]], undefined],
  ])("closes on %j", async (typed, confirmed, message) => {
    const onConfirm = show({ title: "件数", fieldType: "text", allowNegative: false, minimum: 5 });
    type(typed);
    await press("确认");
    expect([onConfirm.mock.calls, toast.current?.text]).toEqual([confirmed, message]);
    expect(screen.queryByRole("dialog")).toBeNull();
  });
});

describe("the picture field", () => {
  // The chooser does nothing by itself; `pick` plays its answer with two pictures and can be
  // called again, even after `unmount`. Each upload gives its path back as the id, hence "b" and
  // "c".
  async function chooseTwo() {
    const choose = vi.spyOn(ImageChooser, "chooseImage").mockImplementation(() => {});
    const upload = vi
      .spyOn(ImageUploader, "newUploadFilePromise")
      .mockImplementation(async (path) => path);
    const callBack = vi.fn();
    const { unmount } = render(
      <SelectImageItem
        itemData={{ maxImgNum: 3, key: "pic" }}
        valueId={["a"]}
        callBack={callBack}
      />,
    );
    await press("添加图片");
    const [options, done] = choose.mock.calls[0] ?? [];
    const pick = () => act(async () => done?.([{ path: "b" }, { path: "c" }] as PickedImage[]));
    return { options, upload, callBack, unmount, pick };
  }

  it("reports the existing ids with the new ones", async () => {
    const { options, callBack, pick } = await chooseTwo();
    await pick();
    // Two files may be picked because one of the three places is already taken by "a".
    expect(options).toMatchObject({ multiple: true, maxFiles: 2 });
    expect(callBack.mock.calls).toEqual([["pic", "a,b,c"]]);
  });

  it("reports nothing when an upload fails, or when the field closed while the album was open", async () => {
    const { upload, callBack, unmount, pick } = await chooseTwo();
    // Only the first of the two uploads fails, yet the picture that did upload is not reported
    // either.
    upload.mockRejectedValueOnce(new Error("文件过大"));
    await pick();
    expect(toast.current?.text).toBe("文件过大");
    unmount();
    await pick();
    expect(callBack).not.toHaveBeenCalled();
  });

  it("says that the camera permission is missing, and reports nothing", async () => {
    workPhone.answer("ImagePicker", "takePhoto", new Error("User rejected permissions"));
    const callBack = vi.fn();
    render(
      <OverlayHost>
        <SelectImageItem itemData={{}} callBack={callBack} />
      </OverlayHost>,
    );
    await press("添加图片");
    await press("拍摄照片");
    // Timers are faked, so anything that waits on one goes on only when the clock is advanced
    // here.
    await act(() => vi.advanceTimersByTimeAsync(1000));
    expect([toast.current?.text, callBack.mock.calls]).toEqual(["请先开启相机权限", []]);
  });
});

// `undefined` stands for no message: "138" is refused as a WeChat account's `assetNumber` but
// accepted as a source account's `bindMobile`.
it.each([
  [EAccountType.WX, "assetNumber", "138", "请输入正确的注册手机号"],
  [EAccountType.WX, "authenticateUser", " ", "请输入认证人"],
  [EAccountType.WX, "friendsNum", "", "请输入正确的数值"],
  [EAccountType.ACCOUNT_SOURCE, "friendsNum", "1.5", "请输入正确的数值"],
  [EAccountType.ACCOUNT_SOURCE, "bindMobile", "138", undefined],
] as const)("leaving kind %i's %s as %j shows the message %j", (kind, name, value, message) => {
  const line = ACCOUNTS[kind].lines.find(({ field }) => field === name) as AccountLine;
  render(<LineControl line={line} value={value} onChange={() => {}} />);
  fireEvent.blur(screen.getByRole("textbox"));
  expect(toast.current?.text).toBe(message);
});
