import { type Ref, useEffect, useImperativeHandle, useRef, useState } from "react";
import type { FilterSources } from "./filterSources";
import { isSameFilter } from "./isSameFilter";
import { SlideFilterStore } from "./SlideFilterStore";
import { type SlideFilterHandle, SlideFilterViewComponent } from "./SlideFilterViewComponent";
import type { FilterRecord, SlideFilterItem } from "./types";

interface SlideFilterProps {
  dataSource: SlideFilterItem[];
  /** Once for each "确定": the values for the server, and the choices to hand back later. */
  onValueChanged: (values: FilterRecord, raw: FilterRecord) => void;
  onChangeFilter?: (change: { key: string; value: unknown }) => void;
  /** What "重置" puts back, by item key. */
  defaultCatchFilterData?: FilterRecord;
  /** Replaces the session's dictionaries and staff on the page for development. */
  sources?: FilterSources;
  /** Its `show` opens the panel. */
  ref?: Ref<SlideFilterHandle>;
}

/** A screen's filter panel. It reads its items once; `SlideFilter` follows them. */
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
 * The filter panel for screens whose items change: with other items, or with another filter than
 * was confirmed last, it begins anew. An open panel is never taken from under the user's finger.
 */
export function SlideFilter({ dataSource, ref, ...props }: SlideFilterProps) {
  const component = useRef<SlideFilterHandle>(null);
  const [shown, setShown] = useState({ items: dataSource, version: 0 });
  const [isOpen, setOpen] = useState(false);
  if (!isOpen && !isSameFilter(shown.items, dataSource)) {
    setShown({ items: dataSource, version: shown.version + 1 });
  }
  useImperativeHandle(ref, () => ({
    show() {
      setOpen(true);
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
