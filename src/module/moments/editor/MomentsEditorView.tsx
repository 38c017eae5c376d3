/*
 * Lays out the editor of one material: the text card, the media grid, two buttons to add pictures
 * or a video, the model's validation message and a footer from the caller. All state is in the
 * model. Typing and the cells' buttons change it directly, while picking media is left to the
 * caller's callbacks. The observer parts re-render when the model values they read change, and
 * `disabled` is handed down to each of them.
 */
import { observer } from "mobx-react-lite";
import { type ReactNode, useEffect } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { ScrollView } from "@/component/ScrollView";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { removeOldMomentsFiles } from "@/core/share/momentsMedia";
import { ACCENT_TINT, look } from "../ui/look";
import { MomentsImageIcon, MomentsVideoIcon } from "./icons";
import type { MomentsEditorModel } from "./MomentsEditorModel";
import { CELL_MARGIN, MomentsMediaCell } from "./MomentsMediaCell";

interface PartProps {
  model: MomentsEditorModel;
  disabled: boolean;
}

interface EditorProps {
  model: MomentsEditorModel;
  disabled?: boolean;
  /** Shows that the changes are only for this post and leave the material as it is. */
  localOnlyHint?: boolean;
  onPickImages: () => void;
  onPickVideo: () => void;
  footer: ReactNode;
}

/**
 * The editor of one material. Text and media render separately: typing doesn't re-render the cells.
 */
export const MomentsEditorView = observer(({ model, disabled = false, ...props }: EditorProps) => {
  // Runs once, on mount. `void` makes the effect return undefined, since React would take a
  // returned value for a clean-up function.
  useEffect(() => void removeOldMomentsFiles(), []);
  // A button goes off when there is no room for its kind. With one video in the material the video
  // button is off, but the picture button stays on, as pictures would replace the video and
  // `roomFor` doesn't count it.
  return (
    <>
      <ScrollView contentContainerStyle={look.page}>
        {props.localOnlyHint && (
          <Text style={[look.note, styles.hint]}>本次修改只用于你现在发送，不会改动原素材</Text>
        )}
        <TextCard model={model} disabled={disabled} />
        <MediaGrid model={model} disabled={disabled} />
        <View style={styles.actions}>
          <MediaAction
            label="图片"
            icon={<MomentsImageIcon />}
            disabled={disabled || model.roomFor("IMAGE") === 0}
            onPress={props.onPickImages}
          />
          <MediaAction
            label="视频"
            icon={<MomentsVideoIcon />}
            disabled={disabled || model.roomFor("VIDEO") === 0}
            onPress={props.onPickVideo}
          />
        </View>
        {model.validationMessage ? <Text style={look.error}>{model.validationMessage}</Text> : null}
      </ScrollView>
      {props.footer}
    </>
  );
});

/**
 * The limit doesn't stop the typing: with 2001 characters of 2000 the text stays, the counter
 * takes the error style and `validationMessage` says why the user can't go on.
 */
const TextCard = observer(({ model, disabled }: PartProps) => {
  const { maxChars } = model.capabilities.textLimit;
  return (
    <View style={look.card}>
      <TextInput
        multiline
        aria-label="朋友圈文案"
        placeholder="填写朋友圈文案"
        placeholderTextColor={theme.color.textHint}
        editable={!disabled}
        value={model.content}
        style={styles.input}
        onChangeText={(content) => model.setContent(content)}
      />
      <Text style={[model.textCount > maxChars ? look.error : look.note, styles.counter]}>
        {model.textCount}/{maxChars}
      </Text>
    </View>
  );
});

/**
 * Doesn't read `content`, so typing leaves it alone. The cells are keyed by `localId` and not by
 * index, so each keeps its own drag and preview state when the order changes.
 */
const MediaGrid = observer(({ model, disabled }: PartProps) => {
  const { media } = model;
  if (media.length === 0) return null;
  return (
    <View style={styles.grid}>
      {media.map((item, index) => (
        <MomentsMediaCell
          key={item.localId}
          model={model}
          item={item}
          index={index}
          count={media.length}
          disabled={disabled}
        />
      ))}
    </View>
  );
});

interface MediaActionProps {
  label: string;
  icon: ReactNode;
  disabled: boolean;
  onPress: () => void;
}

/**
 * Not an observer, so it must get plain values: the parent reads the model and passes the result
 * as `disabled`.
 */
const MediaAction = ({ label, icon, disabled, onPress }: MediaActionProps) => (
  <Pressable
    role="button"
    disabled={disabled}
    style={({ pressed }) => [
      look.card,
      look.center,
      styles.action,
      pressed && look.pressed,
      disabled && look.off,
    ]}
    onPress={onPress}
  >
    {icon}
    <Text style={styles.actionText}>{label}</Text>
  </Pressable>
);

/**
 * The grid's negative margin cancels the padding of the outer cells: they line up with the cards,
 * while two neighbours stay 8 apart, 4 from each.
 */
const styles = StyleSheet.create({
  hint: {
    padding: theme.space.m,
    borderRadius: theme.radius.l,
    color: theme.color.accent,
    backgroundColor: ACCENT_TINT,
  },
  input: {
    minHeight: 160,
    padding: 0,
    fontSize: theme.font.base,
    lineHeight: 24,
    textAlignVertical: "top",
    color: theme.color.text,
  },
  counter: { marginTop: theme.space.s, textAlign: "right" },
  /** A cell that is dragged out of the grid stays above the buttons below. */
  grid: { flexDirection: "row", flexWrap: "wrap", margin: -CELL_MARGIN, zIndex: 1 },
  actions: { flexDirection: "row", gap: theme.space.m },
  action: { flex: 1, flexDirection: "row", gap: theme.space.s },
  actionText: { fontSize: 15, color: theme.color.text },
});
