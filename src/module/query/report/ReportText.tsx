import type { StyleProp, TextStyle } from "react-native";
import { Text, type TextProps } from "@/component/Text";
import { type } from "../look";
import { NearView } from "../scroll/NearView";

/** Every text of a report can be copied. An empty one takes no room. */
export const ReportText = ({ text, ...props }: TextProps & { text: string | undefined }) =>
  text ? (
    <Text selectable {...props}>
      {text}
    </Text>
  ) : null;

const drawAs = (style: StyleProp<TextStyle>) => (line: string) => (
  <ReportText style={style} text={line} />
);

/** An estimate: about 24 characters fill a line. */
const heightOf = (text: string) => Math.max(1, Math.ceil(text.length / 24)) * 22;
const drawCaption = drawAs(type.caption);
const drawParagraph = drawAs([type.body, { paddingVertical: 2 }]);

export const Captions = ({ lines }: { lines: string[] }) =>
  lines.length > 0 && <NearView rows={lines} heightOf={heightOf} draw={drawCaption} />;

export const Paragraphs = ({ paragraphs }: { paragraphs: string[] }) => (
  <NearView rows={paragraphs} heightOf={heightOf} draw={drawParagraph} />
);
