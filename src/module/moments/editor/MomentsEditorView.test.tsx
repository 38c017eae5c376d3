import { act, cleanup, fireEvent, render, screen } from "@testing-library/react";
import type { ViewProps } from "react-native";
import { expect, it, vi } from "vitest";
import { removeOldMomentsFiles } from "@/core/share/momentsMedia";
import { SAFE_CAPABILITIES } from "../MomentsRootStore";
import { MomentsEditorModel } from "./MomentsEditorModel";
import { MomentsEditorView } from "./MomentsEditorView";

// Rendering takes seconds on a busy machine.
vi.setConfig({ testTimeout: 30_000 });

const seen = vi.hoisted(() => ({
  pictures: [] as string[],
  views: new Map<string | undefined, ViewProps>(),
}));

vi.mock("@/component/Image", () => ({
  Image: ({ source }: { source: string }) => void seen.pictures.push(source),
}));
vi.mock("@/core/share/momentsMedia");
// A browser has no accessibility actions: they are taken from the view's props.
vi.mock("react-native", async (original) => {
  const native = await original<typeof import("react-native")>();
  function View(props: ViewProps) {
    seen.views.set(props["aria-label"], props);
    return <native.View {...props} />;
  }
  return { ...native, View };
});

function editorWith(previews: string) {
  vi.mocked(removeOldMomentsFiles).mockClear();
  const model = new MomentsEditorModel(SAFE_CAPABILITIES);
  const picture = { path: "/a", mime: "image/png", fileSize: 1, width: 1, height: 1 };
  model.addMedia(
    "IMAGE",
    [...previews].map((preview) => ({ ...picture, preview })),
  );
  render(
    <MomentsEditorView
      model={model}
      onPickImages={() => {}}
      onPickVideo={() => {}}
      footer={null}
    />,
  );
  seen.pictures.length = 0;
  return model;
}

it("typing doesn't re-render the cells, and progress re-renders only its own", () => {
  const model = editorWith("abc");
  fireEvent.change(screen.getByRole("textbox"), { target: { value: "新款" } });
  screen.getByText("2/2000");
  expect(seen.pictures).toEqual([]);

  const { localId = "", generation = 0 } = model.media[1] ?? {};
  act(() => void model.updateMedia(localId, generation, { state: "UPLOADING", progress: 0.456 }));
  expect(screen.getByRole("progressbar", { name: "第2个媒体上传中" }).textContent).toBe(
    "上传中 46%",
  );
  expect(seen.pictures).toEqual(["b"]);
});

it("clears the cache of old files when it opens, and not when it closes", () => {
  editorWith("a");
  expect(removeOldMomentsFiles).toHaveBeenCalledOnce();
  cleanup();
  expect(removeOldMomentsFiles).toHaveBeenCalledOnce();
});

it.each([
  ["decrement", "bac"],
  ["increment", "acb"],
])("a screen reader moves a picture by %s", (actionName, order) => {
  const model = editorWith("abc");
  const handle = seen.views.get("第2张图片，按住拖动排序");
  act(() => void handle?.onAccessibilityAction?.({ nativeEvent: { actionName } } as never));
  expect(model.media.map(({ preview }) => preview).join("")).toBe(order);
});
