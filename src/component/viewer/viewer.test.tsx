/*
 * Tests the viewers by rendering them in an OverlayHost and pressing their buttons, and the helper
 * functions by calling them directly. Zooming and moving are checked as plain calculations in a
 * window of 400 × 800, without touches on a rendered viewer. Where the size of a picture decides
 * what is drawn, `Image.getSize` is mocked to answer at once.
 */
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import { Image } from "react-native";
import { expect, it, vi } from "vitest";
import { files } from "@/core/platform/files";
import type { StaticPageProps } from "@/core/platform/types";
import { workPhone } from "@/core/platform/workPhone.web";
import { OverlayHost } from "../overlay/OverlayHost";
import { ImagePreview } from "./ImagePreview";
import { ImageViewerModal } from "./ImageViewerModal";
import { boxOf, FITTED, follow, footprintOf, gestureOf, settle } from "./panZoom";
import { picturePage } from "./picturePage";
import { savePicture } from "./savePicture";

// The page becomes a button whose click calls `onGone`, so a test can end the page when it likes.
vi.mock("@/core/platform/staticPage", () => ({
  StaticPage: ({ onGone }: StaticPageProps) => <input type="button" value="end" onClick={onGone} />,
}));

const press = (name: string) => fireEvent.click(screen.getByRole("button", { name, hidden: true }));
/**
 * `getByLabelText` throws unless exactly one element has the label, so this also requires that a
 * single picture is shown.
 */
const turn = () => screen.getByLabelText("图片").style.transform;

it("keeps each picture's rotation while it is open, and starts afresh after closing", () => {
  const onClose = vi.fn();
  const imageUrls = ["a", "b", "c"].map((url) => ({ url }));
  render(
    <OverlayHost>
      <ImageViewerModal visible imageUrls={imageUrls} onClose={onClose} />
    </OverlayHost>,
  );
  expect(screen.queryByRole("button", { name: "上一张" })).toBeNull();
  press("下一张");
  press("旋转");
  press("旋转");
  // Each press adds 90 degrees. `getByText` throws if the count is missing, so the line checks the
  // position and the rotation together.
  expect([screen.getByText("2 / 3") && turn()]).toEqual(["rotate(180deg)"]);
  press("上一张");
  expect(turn()).toBe("rotate(0deg)");
  press("下一张");
  expect(turn()).toBe("rotate(180deg)");

  // `onClose` is a mock and `visible` stays true, so the same mounted viewer has to go back to its
  // first picture, unrotated.
  act(() => workPhone.emit("hardwareBackPress"));
  expect(onClose).toHaveBeenCalledOnce();
  expect([screen.getByText("1 / 3") && turn()]).toEqual(["rotate(0deg)"]);
});

it("shows neither arrows nor a count for a single picture, also after a longer list", () => {
  const viewer = (...urls: string[]) => (
    <OverlayHost>
      <ImageViewerModal visible imageUrls={urls.map((url) => ({ url }))} />
    </OverlayHost>
  );
  const { rerender } = render(viewer("a", "b"));
  press("下一张");
  // The second picture is open when the list shrinks to one, so the old position would lie past
  // its end.
  rerender(viewer("c"));
  expect(screen.getAllByRole("button").map((one) => one.textContent)).toEqual(["旋转", "关闭"]);
  expect(screen.queryByText("1 / 1")).toBeNull();
});

it("offers to reload a tall picture after Android has ended its page", async () => {
  vi.spyOn(document.documentElement, "clientWidth", "get").mockReturnValue(400);
  fireEvent(globalThis.window, new Event("resize"));
  vi.spyOn(Image, "getSize").mockImplementation((_url, done) => done?.(100, 2000));
  render(
    <OverlayHost>
      <ImagePreview visible imageUrl="https://x/a.jpg" onClose={() => {}} />
    </OverlayHost>,
  );
  // The end of the page has to bring up the retry button, and pressing that has to show the page
  // again.
  fireEvent.click(await screen.findByText("end"));
  press("图片加载失败，点击重试");
  expect(screen.getByText("end")).toBeTruthy();
});

// The first and last rows have the same height and differ only in width, so height alone doesn't
// decide.
it.each([
  [1080, 8000, true],
  [900, 2048, false],
  [2000, 4000, false],
  [2100, 8000, false],
])(
  "lays a full-size picture over the scaled-down one of %i × %i pixels: %s",
  async (width, height, is) => {
    class LoadedImage {
      onload = () => {};
      set src(_: string) {
        // The timer lets `onload` run after the current code, so a handler that is assigned after
        // `src` is still called.
        setTimeout(() => this.onload());
      }
    }
    vi.stubGlobal("Image", LoadedImage);
    const getSize = vi.spyOn(Image, "getSize");
    getSize.mockImplementation((_url, done) => done?.(width, height));
    const url = "https://x/a.jpg";
    for (const viewer of [
      <ImagePreview key="preview" visible imageUrl={url} onClose={() => {}} />,
      <ImageViewerModal key="modal" visible imageUrls={[{ url }]} />,
    ]) {
      // Otherwise the calls made for the first viewer would end the wait for the second one too
      // early.
      getSize.mockClear();
      const { unmount } = render(<OverlayHost>{viewer}</OverlayHost>);
      await waitFor(() => expect(getSize).toHaveBeenCalled());
      const drawn = [...document.querySelectorAll("img")].map(({ src }) => src);
      expect(drawn).toEqual(is ? [url, `${url}#full`] : [url]);
      unmount();
    }
    vi.unstubAllGlobals();
  },
);

/**
 * This hides the global `window` in the whole module, which is why the resize event above is sent
 * to `globalThis.window`.
 */
const window = { width: 400, height: 800 };

it("keeps the touched point under the fingers while they spread", () => {
  const touched = [
    { x: 50, y: 0 },
    { x: 150, y: 0 },
  ];
  const opened = [
    { x: 0, y: 0 },
    { x: 200, y: 0 },
  ];
  // The distance between the fingers grows from 100 to 200, which gives scale 2. Their middle
  // stays at 100, so the offset becomes 100 - (100 - 0) * 2 = -100.
  expect(follow(FITTED, touched, opened)).toEqual({ scale: 2, x: -100, y: 0 });
  // One finger has no spread, so the scale stays and the offset moves with the finger, by 30 and
  // -5.
  expect(follow({ scale: 2, x: 10, y: 5 }, [{ x: 0, y: 0 }], [{ x: 30, y: -5 }])).toEqual({
    scale: 2,
    x: 40,
    y: 0,
  });
});

it("comes to rest without a gap beside the picture, never smaller than fitted", () => {
  const picture = { width: 400, height: 300 };
  expect(settle({ scale: 0.7, x: 30, y: 9 }, picture, window)).toEqual(FITTED);
  // At scale 2 the picture measures 800 × 600. That leaves (800 - 400) / 2 = 200 to move sideways
  // and nothing vertically, as 600 is less than the window's 800.
  expect(settle({ scale: 2, x: 900, y: 50 }, picture, window)).toEqual({ scale: 2, x: 200, y: 0 });
});

// The third finger goes down more than 100, but 110 is less than 1.5 * 150 = 225, so the swipe
// isn't steep enough to close.
it.each([
  [1, { x: 2, y: 3 }, "tap"],
  [1, { x: 20, y: 150 }, "close"],
  [1, { x: 150, y: 110 }, "move"],
  [1, { x: 0, y: -150 }, "move"],
  [2, { x: 20, y: 150 }, "move"],
])("at scale %d a finger that went %j means %s", (scale, moved, gesture) => {
  expect(gestureOf(scale, moved)).toBe(gesture);
});

it("fits a rotated picture to the screen", () => {
  // The phone's window has more fields than its size, and as a style they would zoom the picture.
  const dimensions = { ...window, scale: 2, fontScale: 1 };
  expect(boxOf(undefined, 90, dimensions)).toEqual(window);
  expect(boxOf({ width: 900, height: 1600 }, 180, dimensions)).toEqual(window);
  const wide = { width: 1600, height: 1000 };
  // After a quarter turn the width has to fit the height of the window: min(400 / 1000, 800 /
  // 1600) = 0.4 gives a box of 640 × 400, which covers 400 × 640 once turned.
  expect(boxOf(wide, 90, window)).toEqual({ width: 640, height: 400 });
  expect(footprintOf(wide, 90, boxOf(wide, 90, window))).toEqual({ width: 400, height: 640 });
  expect(boxOf({ width: 800, height: 1600 }, 270, window)).toEqual({ width: 200, height: 400 });
});

it("escapes an address from outside", () => {
  const page = picturePage(`https://x/a.jpg?a=1&b="><script>alert('1')</script>`);
  expect(page).toContain(`src="https://x/a.jpg?a=1&amp;b=&quot;&gt;&lt;script&gt;`);
  expect(page).not.toContain("<script");
});

it("saves a picture only if the server delivers it, and removes the temporary file", async () => {
  const saveToAlbum = vi.fn();
  const remove = vi.spyOn(files, "remove");
  const save = (status: number) =>
    savePicture("https://x/a.jpg", {
      download: async () => ({ status, headers: {} }),
      saveToAlbum,
    });
  expect(await save(404)).toBe(false);
  expect(saveToAlbum).not.toHaveBeenCalled();
  expect(await save(200)).toBe(true);
  expect(saveToAlbum).toHaveBeenCalledWith(expect.stringMatching(/^\/cache\/\d+\.jpg$/));
  // One removal for each call, so the file is also removed after the 404.
  expect(remove).toHaveBeenCalledTimes(2);
});
