/*
 * Draws the editable rows of a check, one component for phone numbers and one for accounts, whose
 * lines come from ACCOUNTS. Neither keeps state of its own: values are read from the row, edits go
 * to the CheckForm, and observer re-renders a row when the fields it read change. The number is a
 * control in a new row, where accepting it looks for duplicates, and plain text in a row from the
 * server.
 */
import { observer } from "mobx-react-lite";
import { Pressable, StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { asText } from "@/core/reading/answer";
import { ACCOUNTS, type AccountKind, type AccountLine, FIELD_RULES } from "../accounts";
import { DefaultMark } from "../cards/DefaultMark";
import { Value } from "../cards/Value";
import { EAccountType } from "../enums";
import { FormLine, LineControl } from "../fields/FormLine";
import { ScreenshotField } from "../fields/ScreenshotField";
import { Picture } from "../Picture";
import { isSet } from "../records";
import type { CheckForm } from "./CheckForm";
import { EditButton } from "./EditButton";
import { type CheckRow, DATA_KEYS, isDelete, isNew } from "./rows";

/**
 * The row must be the very object in the store's list: the form finds it with indexOf, and a copy
 * would give -1, so edits to it would be dropped.
 */
interface RowProps {
  form: CheckForm;
  row: CheckRow;
}

const PHONE_LINE = { caption: "手机号", holds: "phone", rule: FIELD_RULES.phone } as const;

/**
 * The default mark works in new rows and in the server's alike. Pressing it rewrites the whole
 * list: on the second of three rows, defaultMobile becomes 0, 1, 0.
 */
export const PhoneRow = observer(({ form, row }: RowProps) => {
  const { store } = form;
  return (
    <View style={styles.phone}>
      {isNew(row) ? (
        <LineControl
          line={PHONE_LINE}
          value={row.accountNumber}
          disabled={store.isDisabledPage}
          onChange={(text) => form.change("phoneNumbers", row, "accountNumber", text)}
          onAccepted={() => form.clearDuplicate(EAccountType.PHONE)}
        />
      ) : (
        <Value isPhone value={asText(row.accountNumber)} size={15} />
      )}
      <DefaultMark
        isDefault={isSet(row.defaultMobile)}
        disabled={store.isDisabledPage}
        onPress={() => store.setDefaultPhoneNumber(store.phoneNumbers.indexOf(row))}
      />
    </View>
  );
});

export const AccountRow = observer(({ form, row, kind }: RowProps & { kind: AccountKind }) => {
  const { store } = form;
  const key = DATA_KEYS[kind];
  const disabled = store.isDisabledPage;
  const showsDeleted = kind === EAccountType.WX && isDelete(row);

  // What the earlier record settles isn't asked again. If it was authenticated with a name, both
  // lines are hidden; if the name was missing, the name is asked for while the row is
  // authenticated.
  const isAsked = ({ field }: AccountLine) => {
    if (field === "authenticated") return store.isVisibleAuthenticated(row);
    return field !== "authenticateUser" || store.isVisibleAuthenticateUser(row);
  };
  const control = (line: AccountLine) => {
    const isNumber = line.field === "assetNumber";
    // The lines call the number assetNumber, the rows accountNumber. Without this step the control
    // would edit a field that the checks for completeness and duplicates never read.
    const field = isNumber ? "accountNumber" : line.field;
    // The fields by which the server identifies an account can't be changed.
    if (!isNew(row) && (isNumber || field === "source")) {
      return <Value value={asText(row[field])} isPhone={line.holds === "phone"} />;
    }
    return (
      <LineControl
        line={line}
        value={row[field]}
        disabled={disabled}
        // No number yet: the row has just been added.
        autoFocus={isNumber && !disabled && !row.accountNumber}
        onChange={(value) => form.change(key, row, field, value)}
        onAccepted={isNumber ? () => form.clearDuplicate(kind) : undefined}
        onPressPlatform={() => form.choosePlatform(row)}
      />
    );
  };

  return (
    <View
      role="group"
      aria-label={`账号 ${asText(row.accountNumber) ?? ""}`}
      style={styles.account}
    >
      <View style={styles.lines}>
        {ACCOUNTS[kind].lines.filter(isAsked).map((line) => (
          <FormLine key={line.field} caption={line.caption}>
            {control(line)}
          </FormLine>
        ))}
        {showsDeleted && (
          <>
            <FormLine caption="删除原因">
              <Value value={asText(row.deleteReason)} />
            </FormLine>
            <EditButton
              txt="取消删除"
              activeColor={colors.clientActive}
              style={styles.recover}
              disabled={disabled}
              onPress={() => form.recover(key, row)}
            />
          </>
        )}
      </View>
      {!showsDeleted && (
        <Pressable
          role="button"
          aria-label="删除账号"
          disabled={disabled}
          style={styles.remove}
          onPress={() => form.remove(key, row)}
        >
          <Picture name="digital_delete" size={16} />
        </Pressable>
      )}
      <View style={styles.screenshot}>
        <ScreenshotField
          kind={kind}
          docId={asText(row.picId)}
          disabled={disabled}
          onChange={(docId) => form.setScreenshot(key, row, docId)}
        />
      </View>
    </View>
  );
});

/**
 * The account starts 14 further left and the delete target has padding of 14, so the icon of size
 * 16 sits at the normal edge. The lines begin at 38, which leaves 8 after the icon.
 */
const styles = StyleSheet.create({
  phone: { height: 50, flexDirection: "row", alignItems: "center", gap: 10 },
  account: { flexDirection: "row", gap: 10, marginLeft: -14, paddingLeft: 38, paddingVertical: 6 },
  lines: { flex: 1 },
  remove: { position: "absolute", top: 6, left: 0, padding: 14 },
  recover: { width: 84 },
  screenshot: { paddingTop: 12 },
});
