/*
 * Shows a sheet in which a WeChat contact is searched, listed and tapped. One list store and one
 * binding live as long as the component; showing the sheet loads the list, and hiding it cancels
 * the search and forgets the keyword. A tapped contact goes either to the caller's handelCustomer
 * or to the binding, which closes the sheet, asks, and reports success through onBindSuccess. The
 * search field and the list are observers of their own, so typing does not redraw the modal around
 * them.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef, useState } from "react";
import { Pressable, StyleSheet, useWindowDimensions } from "react-native";
import { RefreshListView } from "@/component/list/RefreshListView";
import { BottomModal } from "@/component/overlay/BottomModal";
import { theme } from "@/component/theme";
import { EBindWxMode, type EPageType } from "@/session/enums/contacts";
import { LightSearchBar } from "../list/ListSheet";
import { ChooseRoleModal } from "./ChooseRoleModal";
import { UnboundContactsStore } from "./UnboundContactsStore";
import { EPageMode, WeChatContactsCard } from "./WeChatContactsCard";
import { bindTargetOf, WxBinding } from "./WxBinding";
import type { WxContact } from "./wxContact";

interface BindWxModalProps {
  visible: boolean;
  /** The customer's record, as the company page has sent it. */
  contact: unknown;
  /**
   * Also called once a contact has been tapped for binding, before the question is answered, so it
   * does not mean that the user gave up.
   */
  onClose(): void;
  /**
   * Gets the data of the bind's answer, when the sheet may be closed already.
   */
  onBindSuccess(data: unknown): void;
  title?: string;
  pageType?: EPageType;
  bindWxMode?: EBindWxMode;
  /** Gets the chosen contact in the mode `ADD_POTENTIAL`. */
  handelCustomer?(contact: WxContact): void;
}

/** The sheet that a company page opens to bind a WeChat contact to its customer or opportunity. */
export function BindWxModal({ visible, title = "选择微信", onClose, ...props }: BindWxModalProps) {
  const [list] = useState(() => new UnboundContactsStore());
  const [binding] = useState(() => new WxBinding());
  // No control opens the role chooser: a bind from here carries no role.
  const [isChoosingRole, setIsChoosingRole] = useState(false);
  // A ref, since nothing drawn depends on it.
  const chosen = useRef<WxContact>(undefined);
  const { height } = useWindowDimensions();
  const target = bindTargetOf(props.contact, props.pageType);
  const { isOpportunity } = target;

  // The cleanup also runs when isOpportunity changes while the sheet is open, so hide always
  // precedes the next show. The effect depends on this boolean and not on target, a new object at
  // each render that would reload the list each time.
  useEffect(() => {
    if (!visible) return;
    list.show(isOpportunity);
    return () => list.hide();
  }, [list, visible, isOpportunity]);

  // Rebuilt at each render. A confirmation keeps the object of the render in which the contact was
  // tapped, and with it that moment's target and callbacks.
  const sheet = {
    target,
    onBound: props.onBindSuccess,
    close() {
      setIsChoosingRole(false);
      onClose();
    },
  };
  // With ADD_POTENTIAL nothing is bound and the sheet is not closed here; both are left to the
  // caller.
  const choose = (contact: WxContact) => {
    chosen.current = contact;
    if (props.bindWxMode === EBindWxMode.ADD_POTENTIAL) props.handelCustomer?.(contact);
    else binding.confirm(contact, sheet);
  };

  return (
    <BottomModal visible={visible} title={title} onClose={onClose} style={{ height: height * 0.9 }}>
      <ContactSearch list={list} />
      <Contacts list={list} binding={binding} onChoose={choose} />
      <ChooseRoleModal
        visible={isChoosingRole}
        onClose={() => setIsChoosingRole(false)}
        onConfirm={({ codeName }) =>
          chosen.current && binding.bindWithRole(chosen.current, codeName, sheet)
        }
      />
    </BottomModal>
  );
}

const ContactSearch = observer(({ list }: { list: UnboundContactsStore }) => (
  <LightSearchBar
    autoFocus
    showSearchIcon={false}
    placeholder="输入微信昵称、微信号"
    style={styles.search}
    value={list.typed}
    onChangeText={(text) => list.type(text)}
  />
));

interface ContactsProps {
  list: UnboundContactsStore;
  binding: WxBinding;
  onChoose(contact: WxContact): void;
}

const Contacts = observer(({ list, binding, onChoose }: ContactsProps) => {
  // Read in the observer's own render, where MobX tracks it; a read inside renderItem alone could
  // be missed, as the list calls that later.
  const { isRunning } = binding;
  const renderItem = useCallback(
    ({ item }: { item: WxContact }) => (
      <Pressable role="button" disabled={isRunning} onPress={() => onChoose(item)}>
        <WeChatContactsCard contact={item} pageMode={EPageMode.BIND_WX} />
      </Pressable>
    ),
    [isRunning, onChoose],
  );
  return (
    <RefreshListView
      data={list.rows}
      keyExtractor={keyOf}
      renderItem={renderItem}
      refreshState={list.refreshState}
      onHeaderRefresh={() => list.refresh()}
      onFooterRefresh={() => list.loadMore()}
      footerNoMoreDataText=""
    />
  );
});

/**
 * The position keeps keys apart when an id repeats: id 7 at places 0 and 4 gives 7-0 and 7-4.
 */
const keyOf = (contact: WxContact, position: number) => `${contact.id}-${position}`;

const styles = StyleSheet.create({
  search: {
    marginLeft: 0,
    marginRight: 0,
    marginVertical: theme.space.s,
    paddingLeft: theme.space.s,
    backgroundColor: theme.color.inset,
  },
});
