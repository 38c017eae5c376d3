/*
 * Shows one picture or video of the grid, with its upload state over it and the controls to retry,
 * remove and reorder it. The cell changes nothing itself: its handlers call the model by
 * `localId`, the model makes a new item or list, and the grid passes the result back as props.
 * Dragging and the screen reader's actions are two ways to the same reordering. A video gets a
 * cover that opens a preview, and no handle, because a material has at most one.
 */
import { memo } from "react";
import {
  ActivityIndicator,
  Animated,
  Pressable,
  StyleSheet,
  View,
  type ViewStyle,
} from "react-native";
import { Image } from "@/component/Image";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { clamp } from "@/core/numbers/clamp";
import { ACCENT_TINT, look } from "../ui/look";
import { useVideoPreview } from "../videoPreview";
import { MomentsVideoIcon } from "./icons";
import type { MomentsEditorMedia, MomentsEditorModel } from "./MomentsEditorModel";
import { COLUMNS, useCellDrag } from "./useCellDrag";

/** On each side of a cell. */
export const CELL_MARGIN = 4;

/**
 * The names are React Native's standard actions of an adjustable control, so they must stay as
 * they are; the labels are free. `step` is the change of index.
 */
const MOVES = [
  { name: "decrement", label: "向前移动", step: -1 },
  { name: "increment", label: "向后移动", step: 1 },
];
const MOVE_ACTIONS = MOVES.map(({ name, label }) => ({ name, label }));

interface CellProps {
  model: MomentsEditorModel;
  item: MomentsEditorMedia;
  index: number;
  count: number;
  disabled: boolean;
}

/**
 * `memo` compares the props one by one, which works because the model replaces only the changed
 * item's object. It isn't an observer: a value read from `model` while rendering wouldn't update
 * the cell, so what is shown has to come in as a prop.
 */
export const MomentsMediaCell = memo(({ model, item, index, count, disabled }: CellProps) => {
  const { localId } = item;
  const n = index + 1;
  // The drop is reported as an index in the whole list. Dropping "a" of "abc" on index 2 gives
  // "bca", as `reorderMedia` takes the item out before it puts it back in.
  const drag = useCellDrag({
    index,
    count,
    disabled,
    onDrop: (target) => model.reorderMedia(localId, target),
  });
  // The drag moves the outer view, which doesn't clip. Only the frame inside it cuts its content
  // to the round corners. The mask and the retry button come after the picture, so they are drawn
  // over it.
  return (
    <Animated.View
      style={[styles.cell, drag.isDragging && styles.dragged, { transform: drag.transform }]}
      onLayout={drag.onLayout}
    >
      <View style={styles.frame}>
        <View style={styles.fill}>
          {item.kind === "VIDEO" ? (
            <VideoCover item={item} disabled={disabled} />
          ) : (
            <Image source={item.preview} aria-label={`第${n}张图片`} style={styles.fill} />
          )}
          {item.state === "UPLOADING" && <UploadMask n={n} progress={item.progress} />}
          {item.state === "FAILED" && (
            <Pressable
              role="button"
              aria-label={`重试第${n}个媒体`}
              disabled={disabled}
              style={[mask, styles.failed]}
              onPress={() => model.retryMedia(localId)}
            >
              <Text style={[styles.maskText, styles.failedText]}>处理失败，点击重试</Text>
            </Pressable>
          )}
        </View>
        {item.kind === "IMAGE" && count > 1 && (
          <View
            {...drag.panHandlers}
            accessible
            // biome-ignore lint/plugin: React Native announces only an adjustable's new value
            accessibilityRole="adjustable"
            aria-label={`第${n}张图片，按住拖动排序`}
            aria-valuemin={1}
            aria-valuemax={count}
            aria-valuenow={n}
            aria-disabled={disabled}
            accessibilityActions={MOVE_ACTIONS}
            onAccessibilityAction={({ nativeEvent }) => {
              const move = MOVES.find(({ name }) => name === nativeEvent.actionName);
              // `aria-disabled` only announces the state, so it is checked here too. The ends need
              // no check: the first picture moved by -1 has the target -1, where `reorderMedia`
              // finds nothing and leaves the list as it is.
              if (move && !disabled) model.moveMedia(localId, move.step);
            }}
            style={[look.center, styles.handle]}
          >
            <Text style={styles.handleText}>≡ 拖动排序 · {n}</Text>
          </View>
        )}
        <Pressable
          role="button"
          aria-label={`删除第${n}个媒体`}
          disabled={disabled}
          style={[styles.remove, disabled && look.off]}
          onPress={() => model.removeMedia(localId)}
        >
          <View style={[look.center, styles.removeDisc]}>
            <Text style={styles.removeSign}>×</Text>
          </View>
        </Pressable>
      </View>
    </Animated.View>
  );
});

/**
 * Plays `item.path`, the video itself; `item.preview` is only the still cover, and an icon stands
 * in when it is empty. While a preview is opening the button is off, so a second press can't open
 * another.
 */
function VideoCover({ item, disabled }: Pick<CellProps, "item" | "disabled">) {
  const preview = useVideoPreview("视频加载失败或手机没有可用的播放器，请重新选择后再试。");
  const isOpening = preview.openingId !== undefined;
  // Under a mask the two texts would overlap.
  const isMasked = item.state === "UPLOADING" || item.state === "FAILED";
  return (
    <Pressable
      role="button"
      aria-label="播放视频素材"
      disabled={disabled || isOpening}
      style={[styles.fill, look.center, styles.pale]}
      onPress={() => preview.open({ ...item, source: item.path })}
    >
      {item.preview ? (
        <Image source={item.preview} style={StyleSheet.absoluteFill} />
      ) : (
        <MomentsVideoIcon size={36} />
      )}
      {!isMasked && (
        <View style={[mask, styles.veil]}>
          {isOpening ? <ActivityIndicator color="#fff" /> : <Text style={styles.play}>▶</Text>}
          <Text style={styles.maskText}>{isOpening ? "正在准备…" : "点击预览"}</Text>
        </View>
      )}
      <Text style={styles.badge}>视频</Text>
    </Pressable>
  );
}

function UploadMask({ n, progress }: { n: number; progress: number }) {
  // Rounded first and then kept within 0 and 100, the range announced below: 0.456 gives 46, and
  // 1.2 gives 100.
  const percent = clamp(Math.round(progress * 100), 0, 100);
  return (
    <View
      accessible
      role="progressbar"
      aria-label={`第${n}个媒体上传中`}
      aria-valuemin={0}
      aria-valuemax={100}
      aria-valuenow={percent}
      style={[mask, styles.uploading]}
    >
      <ActivityIndicator aria-hidden color="#fff" />
      <Text style={styles.maskText}>上传中 {percent}%</Text>
    </View>
  );
}

/** Otherwise a browser would scroll the page, or select the handle's text. */
const ownTouches = { touchAction: "none", userSelect: "none" } as ViewStyle;

/**
 * A row's cells take 99.9% together, because a sum rounded to just over 100% would wrap the last
 * one. The height follows from the width: a cell 108 wide is 150 high. The remove button's disc of
 * 24 with a padding of 10 on each side makes a touch area of 44.
 */
const styles = StyleSheet.create({
  cell: { width: `${99.9 / COLUMNS}%`, aspectRatio: 0.72, padding: CELL_MARGIN },
  dragged: { zIndex: 1, opacity: 0.88 },
  frame: { flex: 1, overflow: "hidden", borderRadius: theme.radius.m },
  fill: { flex: 1 },
  pale: { backgroundColor: ACCENT_TINT },
  mask: { gap: theme.space.xs, padding: theme.space.xs },
  veil: { backgroundColor: "#00000059" },
  uploading: { backgroundColor: "#000000A6" },
  failed: { backgroundColor: "#C62828CC" },
  maskText: { fontSize: 11, textAlign: "center", color: "#fff" },
  /** Breaks after the comma, on every phone. */
  failedText: { maxWidth: 62 },
  play: { fontSize: 24, color: "#fff" },
  badge: {
    position: "absolute",
    left: 6,
    bottom: 6,
    paddingHorizontal: 6,
    borderRadius: theme.radius.s,
    fontSize: 11,
    lineHeight: 18,
    color: "#fff",
    backgroundColor: theme.color.mask,
  },
  handle: { ...ownTouches, height: theme.touch, backgroundColor: theme.color.surface },
  handleText: { fontSize: theme.font.caption, color: theme.color.textSecondary },
  remove: { position: "absolute", top: 0, right: 0, padding: 10 },
  removeDisc: { width: 24, height: 24, borderRadius: 12, backgroundColor: theme.color.mask },
  removeSign: { fontSize: 16, lineHeight: 20, color: "#fff" },
});

/**
 * Shared by the three overlays, which add their own colour. It reads `styles` while the module
 * loads, so it has to come after it; the components above use it only when they render.
 */
const mask = [StyleSheet.absoluteFill, look.center, styles.mask];
