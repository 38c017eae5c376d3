/*
 * Shows the pictures held by the input store as tiles, with a row of ready-made prompts below.
 * Removing goes straight to the store, while adding and prompting are handed to the caller, which
 * owns the chooser and the sending. As an observer it redraws when the store replaces its picture
 * list, and the add tile disappears once the allowance reaches 0.
 */
import { observer } from "mobx-react-lite";
import { Pressable, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Image } from "@/component/Image";
import { theme } from "@/component/theme";
import { EPageFrom } from "../../../pageTypes";
import { ImageButton } from "../ImageButton";
import { createStyleWithScale } from "../look";
import { Pill } from "../Pill";
import type { InputStore } from "./InputStore";

const PICTURE_PROMPTS = [
  { key: "explainImg", label: "解释图片" },
  { key: "addBusiness", label: "生成商机" },
];

/**
 * Keyed by page type; a page that isn't listed gets an empty prompt row.
 */
const PROMPTS = new Map<string, typeof PICTURE_PROMPTS>([
  [EPageFrom.AI_ASSISTANT, PICTURE_PROMPTS],
  [EPageFrom.FOLLOW, PICTURE_PROMPTS],
]);

interface AttachmentsProps {
  input: InputStore;
  pageType: string;
  onAdd(): void;
  /**
   * Gets the plain label, without the arrow drawn on the button, because the label itself is sent
   * as the question.
   */
  onPrompt(label: string): void;
}

/** The pictures of a question, and what is usually asked about them. */
export const Attachments = observer(({ input, pageType, onAdd, onPrompt }: AttachmentsProps) => (
  <View style={styles.attachments}>
    <View style={styles.row}>
      {input.images.map(({ id, uri }, index) => (
        <View key={id}>
          <Image source={uri} aria-label={`图片 ${index + 1}`} style={styles.tile} />
          <Pressable
            role="button"
            aria-label={`删除图片 ${index + 1}`}
            style={styles.remove}
            onPress={() => input.remove(uri)}
          >
            <Icon name="clear" size={18} color={theme.color.mask} />
          </Pressable>
        </View>
      ))}
      {input.allowance > 0 && (
        <ImageButton
          source="plus"
          imgProps={{ color: theme.color.textSecondary }}
          aria-label="添加图片"
          style={styles.tile}
          onPress={onAdd}
        />
      )}
    </View>
    <View style={styles.row}>
      {PROMPTS.get(pageType)?.map(({ key, label }) => (
        <Pill
          key={key}
          label={`${label} →`}
          fill={theme.color.inset}
          onPress={() => onPrompt(label)}
        />
      ))}
    </View>
  </View>
));

/**
 * The remove button covers the 44 by 44 corner of an 80 by 80 tile; flex-end and the padding of 4
 * keep its small icon in the top right.
 */
const styles = createStyleWithScale({
  attachments: { gap: 4, paddingTop: 14, paddingHorizontal: 14 },
  row: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  tile: { width: 80, height: 80, borderRadius: 8, backgroundColor: theme.color.inset },
  remove: {
    position: "absolute",
    top: 0,
    right: 0,
    width: 44,
    height: 44,
    alignItems: "flex-end",
    padding: 4,
  },
});
