import { useFocusEffect } from "@react-navigation/native";
import { observer } from "mobx-react-lite";
import { useCallback, useMemo } from "react";
import { useAppEvent } from "@/component/useAppEvent";
import { afterFrame } from "@/core/async/afterFrame";
import { EventTypes } from "@/core/async/events";
import type { Id } from "@/core/reading/answer";
import { CommonStore } from "@/session/commonStore";
import { usePresentIdentity } from "@/session/presentIdentity";
import { CrmTagsCard } from "./CrmTagsCard";
import { CrmTagsRow } from "./CrmTagsRow";
import { CrmTagsStore } from "./CrmTagsStore";

interface CrmTagsSectionProps {
  wxContactId?: Id | null | undefined;
  /** A card of its own, or one line of a task card. */
  variant?: "card" | "task-inline";
  /** A tighter card on grey. */
  compact?: boolean;
}

/** The tags that the staff keep on a contact. Only the MVR business system has them. */
export const CrmTagsSection = observer(({ wxContactId, ...look }: CrmTagsSectionProps) =>
  CommonStore.user?.providerType === "MVR" && wxContactId ? (
    <ContactTags wxContactId={wxContactId} {...look} />
  ) : null,
);

const ContactTags = observer((props: CrmTagsSectionProps & { wxContactId: Id }) => {
  const { wxContactId, variant = "card", compact = false } = props;
  const identity = usePresentIdentity();
  // Created while rendering, so that a reused row never shows the previous contact's tags.
  const store = useMemo(() => new CrmTagsStore(wxContactId, identity), [wxContactId, identity]);

  // The cards of a list are shown first, and load their tags a frame later.
  useFocusEffect(
    useCallback(
      () =>
        afterFrame(() => {
          store.load();
          return store.dropRead;
        }),
      [store],
    ),
  );
  useAppEvent(EventTypes.CRM_TAGS_CHANGED, store.load);

  if (store.snapshot?.supported === false) return null;
  if (variant === "task-inline") return <CrmTagsRow store={store} />;
  return <CrmTagsCard store={store} compact={compact} />;
});
