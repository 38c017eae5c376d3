import { type RefObject, useLayoutEffect, useMemo, useState } from "react";
import type { ChatRecordMessage } from "../messages";
import { keepPlace, type PutBack } from "./keepPlace";
import type { MessageListRef } from "./viewport";

/** Rows below the view that the list may have rendered already. */
const READY_BELOW = 8;
/** For a reader further from the top, rendering all the rows in between would take too long. */
const NEAR_TOP = 40;
const USUAL_DISTANCE = 250;
const EVERYTHING = 1_000_000;

interface Drawing {
  rows: ChatRecordMessage[];
  /** How many rows were added above the others; unset once the reading position is restored. */
  added?: number;
  /** The list gets only this many rows, and renders them all. */
  measuring?: number;
  putBack?: PutBack;
}

/**
 * The list's rows, the oldest first. Adds an older page without disturbing the visible rows.
 *
 * The list tracks rows by index. Given a page above them, it would reuse the visible rows for the
 * new messages and re-render them: a voice would stop, an open card would collapse. So for one pass
 * that nobody sees, it gets only the rows down to the visible ones, and renders them all. The old
 * rows stay as they are, and the new ones have their true heights before the position is restored.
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
