/*
 * Joins the text field, the picture chooser and the attachments around one input store. Typed text
 * and uploaded pictures gather there until the send button, the keyboard's key or a prompt takes
 * them out as one question and passes it to the parent. The button on the right adds a picture
 * while the input is empty and sends as soon as there is text or a picture; further pictures are
 * then added from the attachments.
 */
import { observer } from "mobx-react-lite";
import { useEffect, useRef } from "react";
import { View } from "react-native";
import { ImageChooser } from "@/component/form/image/ImageChooser";
import { TextInput, type TextInputHandle } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { hideKeyboard } from "@/core/platform/keyboard";
import type { UploadedImage } from "../../../bot/CozeSSESvc";
import { EPageFrom } from "../../../pageTypes";
import { ImageButton } from "../ImageButton";
import { createStyleWithScale } from "../look";
import { Attachments } from "./Attachments";
import { InputStore } from "./InputStore";

interface VoiceInputProps {
  pageType?: string;
  /** Disables the send button only: the keyboard's key and the prompts still send. */
  disabled: boolean;
  /**
   * Acts on the change to true: to reset a second time, the parent must first set it back to
   * false.
   */
  isReset: boolean;
  onSend(text: string, images: UploadedImage[]): void;
}

/** The input bar of the chat. It takes text and pictures, and records no voice. */
export const VoiceInput = observer((props: VoiceInputProps) => {
  const { pageType = EPageFrom.AI_ASSISTANT, disabled, isReset, onSend } = props;
  const input = useOwned(() => new InputStore());
  const field = useRef<TextInputHandle>(null);
  const hasImages = input.images.length > 0;

  useEffect(() => {
    if (!isReset) return;
    hideKeyboard();
    // Besides clearing the text and pictures this drops running uploads, so a late one can't show
    // up in the emptied input.
    input.reset();
  }, [input, isReset]);

  // Callers other than the prompts wrap this in an arrow function; passed directly, it would
  // receive the press or submit event as its prompt.
  const send = (prompt?: string) => {
    // Taking also clears the input, so a second tap finds nothing to send. With blank text and no
    // pictures the result is undefined and the input stays as it is.
    const question = input.take(prompt);
    if (!question) return;
    onSend(question.text, question.images);
    hideKeyboard();
  };

  const addImages = () => {
    // The allowance is read when the chooser opens: with one picture attached, two more may be
    // chosen. The store applies its limit again when they arrive.
    const options = { multiple: true, maxFiles: input.allowance, width: 500, height: 500 };
    ImageChooser.chooseImage(options, async (chosen) => {
      // No field: the screen closed while the chooser was open.
      if (field.current && (await input.attach([chosen].flat()))) field.current?.focus();
    });
  };

  return (
    <View style={styles.card}>
      {hasImages && (
        <Attachments input={input} pageType={pageType} onAdd={addImages} onPrompt={send} />
      )}
      <View style={styles.row}>
        <TextInput
          ref={field}
          aria-label="问题"
          placeholder="请输入..."
          placeholderTextColor={theme.color.textHint}
          returnKeyType="send"
          submitBehavior="submit"
          style={styles.field}
          value={input.text}
          onChangeText={input.setText}
          onSubmitEditing={() => send()}
        />
        {input.text || hasImages ? (
          <ImageButton
            source="send"
            imgProps={{ size: 20, color: theme.color.textOnAccent }}
            aria-label="发送"
            disabled={disabled}
            style={styles.send}
            onPress={() => send()}
          />
        ) : (
          <ImageButton source="addPicture" aria-label="添加图片" onPress={addImages} />
        )}
      </View>
    </View>
  );
});

/**
 * At scale 1 the bar is 44 + 2 * 5 = 54 high. The field's minWidth of 0 lets it shrink beside the
 * button instead of pushing it out.
 */
const styles = createStyleWithScale({
  card: {
    marginHorizontal: 16,
    marginTop: 4,
    borderRadius: 22,
    backgroundColor: theme.color.surface,
    boxShadow: "0 2px 10px #1B2B5014",
  },
  row: { flexDirection: "row", alignItems: "center", padding: 5 },
  field: {
    flex: 1,
    minWidth: 0,
    height: 44,
    paddingHorizontal: 11,
    fontSize: 15,
    color: theme.color.text,
  },
  send: { borderRadius: 17, backgroundColor: theme.color.accent },
});
