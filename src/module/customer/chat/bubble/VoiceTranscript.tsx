/*
 * Shows a button that fetches a voice message's transcript on the first press and opens or closes
 * it afterwards. The text saved by the server comes before the fetched one, and while there is
 * neither, a press sends a request. The result lives in this component's state, so the parent has
 * to key it by message.
 */
import { useState } from "react";
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from "react-native";
import { reach } from "@/component/reach";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOneRun } from "@/component/useOneRun";
import type { Id } from "@/core/reading/answer";
import { transcribeChatVoice } from "@/session/api/bff/chatRecords";
import { BLUE } from "../look";

interface VoiceTranscriptProps {
  /** Without a contact no transcript can be asked for. */
  wxContactId: Id | undefined;
  msgId: string;
  /** Empty while the server has none. */
  savedText: string;
  /**
   * Lines the control up with the sender's side.
   */
  style?: StyleProp<ViewStyle>;
}

/** The transcript of a voice message: the one that the server has saved, or made on request. */
export function VoiceTranscript({ wxContactId, msgId, savedText, style }: VoiceTranscriptProps) {
  // An empty answer is a transcript too: the server heard nothing.
  const [fetched, setFetched] = useState<string>();
  const [expanded, setExpanded] = useState(false);
  const [failed, setFailed] = useState(false);
  const [transcribing, run] = useOneRun();
  // With an empty `savedText` this is whatever was fetched: undefined before an answer, which
  // means no text yet, or "" after one in which nothing was heard.
  const text = savedText || fetched;
  const hasText = text !== undefined;
  // A saved transcript can still be read without a contact. The check stands after the hooks,
  // because React needs them to run in the same order on each render.
  if (!hasText && !wxContactId) return null;

  const transcribe = async (contact: Id) => {
    // Cleared before the request, so that the old failure doesn't stay on screen during another
    // try.
    setFailed(false);
    try {
      setFetched(await transcribeChatVoice(contact, msgId));
      setExpanded(true);
    } catch {
      setFailed(true);
    }
  };
  const press = () => {
    // Once there is a text, even an empty one, a press only opens or closes it and sends nothing.
    if (hasText) setExpanded(!expanded);
    else if (wxContactId) run(() => transcribe(wxContactId));
  };
  const label = () => {
    if (hasText) return expanded ? "收起" : "查看转写";
    if (transcribing) return "转写中…";
    return failed ? "重试" : "转文字";
  };

  return (
    <View style={[styles.control, style]}>
      <Pressable
        role="button"
        aria-expanded={expanded}
        disabled={transcribing}
        style={({ pressed }) => [styles.button, (pressed || transcribing) && styles.dimmed]}
        onPress={press}
      >
        <Text style={styles.label}>{label()}</Text>
      </Pressable>
      {failed && !hasText && <Text style={styles.notice}>转写失败，请重试</Text>}
      {expanded && hasText && (
        <View style={styles.box}>
          <Text selectable style={styles.text}>
            {text || "未识别到文字"}
          </Text>
        </View>
      )}
    </View>
  );
}

/**
 * The negative margin draws what follows up over the button's tall touch area. The box has the
 * higher `zIndex`, so its text can still be selected where the two overlap.
 */
const styles = StyleSheet.create({
  control: { maxWidth: "100%" },
  // The touch area can't grow upwards: the player is there.
  button: { ...reach(0, 12), height: theme.touch, marginBottom: -18, paddingTop: 6, zIndex: 1 },
  dimmed: { opacity: 0.5 },
  label: { fontSize: theme.font.subhead, lineHeight: 20, color: BLUE },
  notice: { fontSize: theme.font.caption, lineHeight: 18, color: theme.color.danger },
  box: {
    maxWidth: "100%",
    marginTop: theme.space.xs,
    padding: 10,
    borderRadius: theme.radius.m,
    backgroundColor: theme.color.surface,
    zIndex: 2,
  },
  text: { fontSize: theme.font.body, lineHeight: 21, color: theme.color.text },
});
