import { type RefObject, useLayoutEffect, useMemo, useState } from "react";
import type { ChatRecordMessage } from "../messages";
import { keepPlace, type PutBack } from "./keepPlace";
import type { MessageListRef } from "./viewport";

/** Rows below the view that the list may hold ready. */
const READY_BELOW = 8;
/** A reader who has gone further from the top isn't worth drawing all that lies between. */
const NEAR_TOP = 40;
const USUAL_DISTANCE = 250;
const EVERYTHING = 1_000_000;

interface Drawing {
  rows: ChatRecordMessage[];
  /** How many rows have come above the others, while the reader isn't back in place. */
  added?: number;
  /** Only so many rows are given to the list, and it draws them all. */
  measuring?: number;
  putBack?: PutBack;
}

/**
 * The messages as the list draws them, the oldest first, and the arrival of an older page.
 *
 * The list knows rows by their index. Given a page above them, it would hand the rows on view to
 * the new messages and then draw them anew: a voice would stop, an open card fold. So for one pass
 * that nobody sees it gets only the rows down to the reader's, and draws them all. The old rows
 * stay as they are, and the new ones have their true heights before the place is put back.
 */
export function useRows(messages: ChatRecordMessage[], list: RefObject<MessageListRef | null>) {
  const rows = useMemo(() => [...messages].reverse(), [messages]);
  // Rows of guessed heights above the view would make a quick scroll skip messages.
  const [firstPage] = useState(rows);
  const [drawing, setDrawing] = useState<Drawing>({ rows });
  if (drawing.rows !== rows && !drawing.added) setDrawing(arrive(drawing.rows, rows, list.current));

  useLayoutEffect(() => {
    if (!drawing.added || drawing.measuring) return;
    drawing.putBack?.(drawing.added);
    setDrawing({ rows: drawing.rows });
  }, [drawing]);

  const { measuring } = drawing;
  return {
    data: useMemo(
      () => (measuring ? drawing.rows.slice(0, measuring) : drawing.rows),
      [drawing.rows, measuring],
    ),
    drawDistance: measuring || drawing.rows === firstPage ? EVERYTHING : USUAL_DISTANCE,
    /** For the list to call when its rows are measured. */
    onMeasured: () => {
      if (measuring) setDrawing({ ...drawing, measuring: undefined });
    },
  };
}

function arrive(
  before: ChatRecordMessage[],
  rows: ChatRecordMessage[],
  list: MessageListRef | null,
): Drawing {
  const added = rows.findIndex(({ msgId }) => msgId === before[0]?.msgId);
  if (added <= 0 || !list) return { rows };
  const { endIndex } = list.computeVisibleIndices();
  const measuring = endIndex < NEAR_TOP ? added + endIndex + READY_BELOW : undefined;
  return { rows, added, measuring, putBack: keepPlace(list) };
}
