/*
 * Draws the sheet in which tags are searched, ticked and saved. A `CrmTagEditorStore` holds the
 * search text, the selection and the progress, and the parts below read it and call it back.
 * Typing in `Search` goes to the store, `Choices` draws the resulting `store.matches`, and a press
 * on a `Choice` toggles its id in `store.selection`. `Toolbar` saves or cancels, and `Trouble`
 * appears as the footer when there is an error or the data is stale.
 */
import { observer } from "mobx-react-lite";
import { useState } from "react";
import { Pressable, StyleSheet, View } from "react-native";
import { Icon } from "@/component/Icon";
import { Sheet } from "@/component/overlay/Sheet";
import { Text, TextInput } from "@/component/Text";
import { theme } from "@/component/theme";
import { useOwned } from "@/component/useOwned";
import { type CrmTagEditing, CrmTagEditorStore } from "./CrmTagEditorStore";
import type { CrmTag } from "./snapshot";

/**
 * Both given to `Sheet` and drawn by `Toolbar`, so the two can't differ.
 */
const TITLE = "编辑标签";

type Part = { store: CrmTagEditorStore };

/** The sheet in which a contact's tags are ticked. It keeps the inputs that it was opened with. */
export const CrmTagEditor = observer(({ onClose, ...editing }: CrmTagEditing & Closable) => {
  // To edit with other inputs, the component has to be mounted anew. `onClose` is kept out of the
  // store, so the one from the latest render is called.
  const store = useOwned(() => new CrmTagEditorStore(editing));
  return (
    <Sheet
      title={TITLE}
      busy={store.busy}
      onClose={onClose}
      style={styles.sheet}
      header={<Toolbar store={store} onClose={onClose} />}
      pinned={<Search store={store} />}
      footer={store.errorText || store.stale ? <Trouble store={store} /> : undefined}
    >
      <Choices store={store} />
    </Sheet>
  );
});

/**
 * The one prop of the editor that doesn't go to the store.
 */
type Closable = { onClose: () => void };

/**
 * Cancelling is disabled while the store is busy, so the sheet can't be left this way in the
 * middle of a save. `store.save` is passed as a bare function, as are `search` and `refresh`
 * below, so these must work without being called on the store.
 */
const Toolbar = observer(({ store, onClose }: Part & Closable) => (
  <View style={styles.toolbar}>
    <Pressable role="button" disabled={store.busy} style={styles.tool} onPress={onClose}>
      <Text style={[styles.cancel, store.busy && styles.dimmed]}>取消</Text>
    </Pressable>
    <Text role="heading" style={styles.title}>
      {TITLE}
    </Text>
    <Pressable
      role="button"
      disabled={!store.canSave}
      style={[styles.tool, styles.lastTool]}
      onPress={store.save}
    >
      <Text style={[styles.save, !store.canSave && styles.saveOff]}>
        {store.busy ? "处理中" : "完成"}
      </Text>
    </Pressable>
  </View>
));

/**
 * While the input is empty and not focused, an icon and a text lie over it as a centred hint. The
 * placeholder is set only during focus, so the two never overlap. The hint lets presses through to
 * the input, and it is hidden from screen readers because the input has a label of its own.
 */
const Search = observer(({ store }: Part) => {
  // Only this part depends on the focus, so it is local state and not in the store.
  const [isFocused, setFocused] = useState(false);
  return (
    <>
      <View style={styles.search}>
        <TextInput
          aria-label="搜索标签"
          placeholder={isFocused ? "搜索标签" : undefined}
          placeholderTextColor={theme.color.textHint}
          autoCapitalize="none"
          autoCorrect={false}
          returnKeyType="search"
          readOnly={store.busy}
          value={store.searchText}
          style={styles.input}
          onChangeText={store.search}
          onFocus={() => setFocused(true)}
          onBlur={() => setFocused(false)}
        />
        {!isFocused && !store.searchText && (
          <View aria-hidden style={[StyleSheet.absoluteFill, styles.hint]}>
            <Icon name="search" />
            <Text style={styles.hintText}>搜索</Text>
          </View>
        )}
      </View>
      <Text style={styles.heading}>{store.keyword ? "搜索结果" : "可选标签"}</Text>
    </>
  );
});

const Choices = observer(({ store }: Part) => {
  if (store.matches.length === 0) {
    // Tells an unsuccessful search from a lack of tags: with 12 tags in the catalog and none that
    // matches, the text is `没有匹配的标签`; with an empty catalog it is `暂无可选标签`, whatever was typed.
    const hasCatalog = store.selection.snapshot.catalog.length > 0;
    return <Text style={styles.nothing}>{hasCatalog ? "没有匹配的标签" : "暂无可选标签"}</Text>;
  }
  // Keys are tag ids, so a tag keeps its component when a search removes others around it. This
  // needs ids to be unique within the matches.
  return (
    <View style={styles.choices}>
      {store.matches.map((tag) => (
        <Choice key={tag.id} store={store} tag={tag} />
      ))}
    </View>
  );
});

/**
 * The colours of the chip show only to the eye whether a tag is ticked; `aria-checked` tells
 * screen readers the same. The selection is looked up in the store at the moment of the press, so
 * a press reaches the current one even if it has been replaced since.
 */
const Choice = observer(({ store, tag }: Part & { tag: CrmTag }) => {
  // Read in the choice and not in `Choices`, so that a tick needn't redraw the whole list.
  const isChosen = store.selection.has(tag.id);
  return (
    <Pressable
      role="checkbox"
      aria-label={tag.name}
      aria-checked={isChosen}
      disabled={store.chipsOff}
      style={[styles.choice, store.chipsOff && styles.dimmed]}
      onPress={() => store.selection.toggle(tag.id)}
    >
      <Text style={[styles.chip, isChosen && styles.chosen]}>{tag.name}</Text>
    </Pressable>
  );
});

/**
 * The error and the link are independent and can appear together. Being stale isn't enough for the
 * link: a locked editor doesn't offer it. While the store is busy the link stays in place, but
 * dimmed and disabled, so the footer doesn't change its height.
 */
const Trouble = observer(({ store }: Part) => (
  <>
    {store.errorText ? (
      <Text role="alert" style={styles.error}>
        {store.errorText}
      </Text>
    ) : null}
    {store.stale && !store.locked && (
      <Pressable role="button" disabled={store.busy} style={styles.link} onPress={store.refresh}>
        <Text style={[styles.linkText, store.busy && styles.dimmed]}>刷新并重新选择</Text>
      </Pressable>
    )}
  </>
));

const { color, font, space, radius, touch } = theme;

/**
 * Some of these numbers belong together. Both `tool` boxes are 76 wide, which keeps the title
 * between them centred. A chip with one line is 34 high, from 20 of text, 12 of padding and 2 of
 * border, and its radius of 17 is half of that, which makes its ends round. `chosen` changes the
 * colour of the border but not its width, so ticking a tag doesn't shift its neighbours.
 */
const styles = StyleSheet.create({
  sheet: { minHeight: "42%", maxHeight: "86%", maxWidth: 560 },
  toolbar: {
    flexDirection: "row",
    alignItems: "center",
    paddingHorizontal: space.l,
    paddingVertical: space.s,
  },
  tool: { width: 76, height: touch, justifyContent: "center" },
  lastTool: { alignItems: "flex-end" },
  cancel: { fontSize: font.base, color: color.textSecondary },
  title: { flex: 1, textAlign: "center", fontSize: 17, fontWeight: "700", color: color.text },
  save: {
    paddingHorizontal: 14,
    paddingVertical: 6,
    overflow: "hidden",
    borderRadius: radius.m,
    fontSize: font.body,
    fontWeight: "700",
    color: color.textOnAccent,
    backgroundColor: color.accent,
  },
  saveOff: { color: color.textHint, backgroundColor: color.line },
  dimmed: { opacity: 0.5 },
  search: { marginHorizontal: space.l, borderRadius: radius.m, backgroundColor: color.inset },
  input: { height: touch, paddingHorizontal: space.m, fontSize: 15, color: color.text },
  hint: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "center",
    gap: 6,
    pointerEvents: "none",
  },
  hintText: { fontSize: 15, color: color.textSecondary },
  heading: {
    marginHorizontal: space.l,
    marginTop: space.l,
    marginBottom: space.xs,
    fontSize: font.subhead,
    color: color.textSecondary,
  },
  nothing: { paddingVertical: 40, textAlign: "center", fontSize: font.body, color: color.textHint },
  choices: { flexDirection: "row", flexWrap: "wrap", columnGap: 10 },
  choice: { maxWidth: "100%", minHeight: touch, paddingVertical: 4, justifyContent: "center" },
  chip: {
    paddingHorizontal: 14,
    paddingVertical: 6,
    overflow: "hidden",
    borderRadius: 17,
    borderWidth: 1,
    borderColor: color.inset,
    fontSize: font.body,
    lineHeight: 20,
    color: color.text,
    backgroundColor: color.inset,
  },
  chosen: { borderColor: color.accent, color: color.accent, backgroundColor: "#EAF0FF" },
  error: { fontSize: font.body, lineHeight: 20, color: color.danger },
  link: { height: touch, alignSelf: "flex-start", justifyContent: "center" },
  linkText: { fontSize: font.body, fontWeight: "700", color: color.accent },
});
