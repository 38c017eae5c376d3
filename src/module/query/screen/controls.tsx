/*
 * Holds what the parts of the query screen share: the props type that carries the store, a button
 * in the module's colours, a button for each file, and a spinner.
 */
import { observer } from "mobx-react-lite";
import { ActivityIndicator, StyleSheet } from "react-native";
import { Button, type ButtonProps } from "@/component/button/Button";
import { theme } from "@/component/theme";
import { GREEN, PALE_GREEN } from "../look";
import { placed } from "../placed";
import type { ResultFile } from "../protocol";
import type { QuillonQueryStore } from "../QuillonQueryStore";

export interface StoreProps {
  store: QuillonQueryStore;
}

/**
 * The look and the styles can't be passed in: `QueryButton` spreads the remaining props last, so
 * they would replace its own.
 */
interface QueryButtonProps extends Omit<ButtonProps, "look" | "style" | "textStyle"> {
  primary?: boolean;
}

/**
 * Later styles win, so `primary` covers the pale colours and `off` fades either kind. `primary`
 * itself isn't handed on to `Button`.
 */
export const QueryButton = ({ primary, ...props }: QueryButtonProps) => (
  <Button
    look="filled"
    style={[styles.button, primary && styles.primary, props.disabled && styles.off]}
    textStyle={[styles.text, primary && styles.primaryText]}
    {...props}
  />
);

/**
 * `fileBusy` disables these buttons on all cards at once, not just the one that was pressed.
 */
export const FileButtons = observer(({ store, files }: StoreProps & { files: ResultFile[] }) =>
  placed(files).map(([place, file]) => (
    <QueryButton
      key={place}
      text={`打开 ${file.fileName}`}
      disabled={store.fileBusy}
      onPress={() => store.openFile(file)}
    />
  )),
);

export const Busy = () => (
  <ActivityIndicator accessibilityLabel="正在加载" color={GREEN} style={styles.busy} />
);

const styles = StyleSheet.create({
  button: {
    maxWidth: "100%",
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.s,
    borderWidth: 1,
    borderColor: "#C6E3D5",
    borderRadius: theme.radius.m,
    backgroundColor: PALE_GREEN,
  },
  primary: { borderColor: GREEN, backgroundColor: GREEN },
  off: { opacity: 0.45 },
  text: { fontSize: theme.font.body, fontWeight: "700", color: "#11704A" },
  primaryText: { color: theme.color.textOnAccent },
  busy: { padding: theme.space.s },
});
