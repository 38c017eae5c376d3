import { observer } from "mobx-react-lite";
import { ActivityIndicator, Pressable, StyleSheet } from "react-native";
import { Text } from "@/component/Text";
import { theme } from "@/component/theme";
import { GREEN, PALE_GREEN } from "../look";
import { placed } from "../placed";
import type { ResultFile } from "../protocol";
import type { QuillonQueryStore } from "../QuillonQueryStore";

export interface StoreProps {
  store: QuillonQueryStore;
}

interface QueryButtonProps {
  title: string;
  onPress: () => void;
  disabled?: boolean;
  primary?: boolean;
  testID?: string;
}

export const QueryButton = ({ title, onPress, disabled, primary, testID }: QueryButtonProps) => (
  <Pressable
    testID={testID}
    accessibilityRole="button"
    accessibilityLabel={title}
    disabled={disabled}
    style={({ pressed }) => [
      styles.button,
      primary && styles.primary,
      (pressed || disabled) && styles.dimmed,
    ]}
    onPress={() => onPress()}
  >
    <Text style={[styles.title, primary && styles.primaryTitle]}>{title}</Text>
  </Pressable>
);

export const FileButtons = observer(({ store, files }: StoreProps & { files: ResultFile[] }) =>
  placed(files).map(([place, file]) => (
    <QueryButton
      key={place}
      title={`打开 ${file.fileName}`}
      disabled={store.fileBusy}
      onPress={() => store.openFile(file)}
    />
  )),
);

export const Busy = () => (
  <ActivityIndicator aria-label="正在加载" color={GREEN} style={styles.busy} />
);

const styles = StyleSheet.create({
  button: {
    maxWidth: "100%",
    minHeight: theme.touch,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: theme.space.l,
    paddingVertical: theme.space.s,
    borderWidth: 1,
    borderColor: "#C6E3D5",
    borderRadius: theme.radius.m,
    backgroundColor: PALE_GREEN,
  },
  primary: { borderColor: GREEN, backgroundColor: GREEN },
  dimmed: { opacity: 0.45 },
  title: { fontSize: theme.font.body, fontWeight: "700", color: "#11704A" },
  primaryTitle: { color: theme.color.textOnAccent },
  busy: { padding: theme.space.s },
});
