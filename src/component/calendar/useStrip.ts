import { useState } from "react";
import { dayjs } from "@/core/date/dayjs";
import { DateChooseMode, offsetsOnPage, type Period, periodAt, type StripMode } from "./period";

export interface StripProps {
  /** The initial page and chosen period; afterwards the strip keeps its own. */
  page?: number;
  currentOffset?: number;
  onDateSelect?: (startDate: string, endDate: string, offset: number, page: number) => void;
}

export interface StripItem extends Period {
  offset: number;
}

/** A strip of periods: paging only changes which of them are visible, a press chooses one. */
export function useStrip(mode: StripMode, { onDateSelect, ...start }: StripProps) {
  const [page, setPage] = useState(start.page ?? 0);
  const [selected, setSelected] = useState(start.currentOffset ?? 0);
  const [created] = useState(() => dayjs());
  const today = mode === DateChooseMode.week ? created : dayjs();
  const items: StripItem[] = offsetsOnPage(mode, page, today).map((offset) => ({
    offset,
    ...periodAt(mode, offset, today),
  }));
  return {
    items,
    selected,
    turn: (pages: number) => setPage(page + pages),
    press: ({ startDate, endDate, offset }: StripItem) => {
      onDateSelect?.(startDate, endDate, offset, page);
      setSelected(offset);
    },
  };
}
