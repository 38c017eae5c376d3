import { type Ref, useEffect, useImperativeHandle, useRef, useState } from "react";
import type { FilterSources } from "./filterSources";
import { isSameFilter } from "./isSameFilter";
import { SlideFilterStore } from "./SlideFilterStore";
import { type SlideFilterHandle, SlideFilterViewComponent } from "./SlideFilterViewComponent";
import type { FilterRecord, SlideFilterItem } from "./types";

interface SlideFilterProps {
  dataSource: SlideFilterItem[];
  /** Called once for each "确定": with the values for the server, and the choices to pass back. */
  onValueChanged: (values: FilterRecord, raw: FilterRecord) => void;
  onChangeFilter?: (change: { key: string; value: unknown }) => void;
  /** What "重置" restores, by item key. */
  defaultCatchFilterData?: FilterRecord;
  /** Replaces the session's dictionaries and staff, as in the gallery. */
  sources?: FilterSources;
  /** Its `show` opens the panel. */
  ref?: Ref<SlideFilterHandle>;
}

interface FollowingFilterProps extends SlideFilterProps {
  /** When this changes, unconfirmed choices are dropped. */
  tabState?: string | number;
}

/** A screen's filter panel. It reads its items only once; `SlideFilter` follows their changes. */
export function SlideFilterComponent({
  dataSource,
  sources,
  onDismiss,
  ...panel
}: SlideFilterProps & { onDismiss?: () => void }) {
  const [store] = useState(() => new SlideFilterStore(dataSource, sources));
  useEffect(() => store.dispose, [store]);
  return (
    <SlideFilterViewComponent
      {...panel}
      dataSource={store.dataSource}
      onDismiss={onDismiss}
      onHeaderRefresh={store.onHeaderRefresh}
      onSetDataSource={store.setDataSourceByKey}
    />
  );
}

/**
 * The filter panel for screens whose items change. Unless it is open, it starts afresh when the
 * items change, when their choices differ from those confirmed last, or when the tab has changed
 * since it was last open.
 */
export function SlideFilter({ dataSource, tabState, ref, ...props }: FollowingFilterProps) {
  const component = useRef<SlideFilterHandle>(null);
  const [shown, setShown] = useState({ items: dataSource, version: 0 });
  const [isOpen, setOpen] = useState(false);
  const [openedIn, setOpenedIn] = useState<typeof tabState>();
  const isLeftOver = openedIn !== undefined && openedIn !== tabState;
  if (!isOpen && (isLeftOver || !isSameFilter(shown.items, dataSource))) {
    setShown({ items: dataSource, version: shown.version + 1 });
    setOpenedIn(undefined);
  }
  useImperativeHandle(ref, () => ({
    show() {
      setOpen(true);
      setOpenedIn(tabState);
      component.current?.show();
    },
  }));
  return (
    <SlideFilterComponent
      {...props}
      key={shown.version}
      ref={component}
      dataSource={shown.items}
      onDismiss={() => setOpen(false)}
      onValueChanged={(values, raw) => {
        const items = shown.items.map((item) => ({ ...item, cacheResult: raw[item.key] }));
        setShown({ ...shown, items: items as SlideFilterItem[] });
        props.onValueChanged(values, raw);
      }}
    />
  );
}
