/*
 * Draws one card per message: the question if there is one, the state of the request, and then the
 * answer if it succeeded or a button to check it if it isn't finished. Cards, check buttons and
 * answers are separate observers, so a change re-renders the parts that read it and not the whole
 * list.
 */
import { observer } from "mobx-react-lite";
import { StyleSheet } from "react-native";
import { Boundary } from "@/component/Boundary";
import { Markdown } from "@/component/markdown/Markdown";
import { Text } from "@/component/Text";
import type { Message } from "../Conversation";
import { resourceFromLink } from "../files";
import { box, GREEN, type, WARNING } from "../look";
import { isFinished, type QueryResult, type QueryState } from "../protocol";
import { ReportText } from "../report/ReportText";
import { ReportView } from "../report/ReportView";
import { queryStateLabel } from "../texts";
import { FileButtons, QueryButton, type StoreProps } from "./controls";
import { Spot } from "./Spot";

export const Messages = observer(({ store }: StoreProps) =>
  store.messages.map((message) => (
    <MessageCard key={message.key} store={store} message={message} />
  )),
);

/**
 * The `place` must be spelled as the store's spotlight spells it: a key of `k1` gives `message
 * k1`.
 */
const MessageCard = observer(({ store, message }: StoreProps & { message: Message }) => {
  const { key, question, operation, result } = message;
  return (
    <Spot store={store} place={`message ${key}`} style={box.card}>
      {question ? (
        <Text selectable style={type.heading}>
          {question}
        </Text>
      ) : null}
      <Text accessibilityLiveRegion="polite" style={[type.caption, STATE_LOOKS[result.state]]}>
        {queryStateLabel(operation, result.state)}
      </Text>
      {result.state === "succeeded" && <Answer store={store} result={result} />}
      {!isFinished(result.state) && <CheckButton store={store} message={message} />}
    </Spot>
  );
});

/**
 * `keyOnItsWay` is read here and not in the card, so sending a check re-renders the buttons but
 * not the cards around them.
 */
const CheckButton = observer(({ store, message }: StoreProps & { message: Message }) => (
  <QueryButton
    text="核实原请求"
    disabled={store.keyOnItsWay === message.key}
    onPress={() => store.check(message)}
  />
));

/**
 * The boundary encloses the text alone: if Markdown can't be rendered, the plain text replaces it,
 * and the report and the buttons below stay.
 */
const Answer = observer(({ store, result }: StoreProps & { result: QueryResult }) => {
  const { text, data, resources, reportRef } = result;
  // Links are looked up among this result's files; if none is found, the press does nothing.
  const openLinkedFile = (link: string) => {
    const file = resourceFromLink(link, resources);
    if (file) store.openFile(file);
  };
  return (
    <>
      {text ? (
        <Boundary fallback={() => <ReportText style={type.body} text={text} />}>
          <Markdown text={text} onLinkPress={openLinkedFile} />
        </Boundary>
      ) : null}
      {data?.bundle ? <ReportView bundle={data.bundle} /> : null}
      <FileButtons store={store} files={resources} />
      {reportRef && store.can("report.current_bundle") ? (
        <QueryButton text="查看报告" onPress={() => store.showReport(reportRef)} />
      ) : null}
    </>
  );
});

const styles = StyleSheet.create({ good: { color: GREEN }, doubtful: { color: WARNING } });

/**
 * A state without an entry, such as `running`, gives `undefined`, which a style array ignores.
 */
const STATE_LOOKS: Partial<Record<QueryState, { color: string }>> = {
  succeeded: styles.good,
  failed: styles.doubtful,
  unknown: styles.doubtful,
};
