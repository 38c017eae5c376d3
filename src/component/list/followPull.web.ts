interface Pull {
  /** The end that is pulled: the top downwards, or the bottom upwards. */
  from?: keyof typeof IS_AT;
  onMove: (distance: number) => void;
  onEnd: (distance: number) => void;
}

/** A movement of at least this many pixels is a pull, not a press. */
const STARTS_AT = 8;

/**
 * Reports how far a finger or the mouse pulls an area whose scrolling view stands at its end.
 * A pull doesn't press the row on which it began.
 */
export function followPull(area: HTMLElement, { from = "top", onMove, onEnd }: Pull): () => void {
  let start: { x: number; y: number } | undefined;
  let distance = 0;

  const begin = (x: number, y: number, target: EventTarget | null) => {
    distance = 0;
    start = standsAt(from, target as HTMLElement | null) ? { x, y } : undefined;
  };
  /** Says whether the movement is a pull. */
  const move = (x: number, y: number): boolean => {
    if (!start) return false;
    const pulled = from === "top" ? y - start.y : start.y - y;
    if (distance === 0 && (pulled < STARTS_AT || Math.abs(x - start.x) > pulled)) {
      // A first movement in another direction scrolls the list instead.
      if (pulled < -STARTS_AT || Math.abs(x - start.x) > STARTS_AT) start = undefined;
      return false;
    }
    if (distance === 0) {
      getSelection()?.removeAllRanges();
      area.style.userSelect = "none";
    }
    distance = Math.max(1, pulled);
    onMove(distance);
    return true;
  };
  const end = () => {
    start = undefined;
    if (distance === 0) return;
    onEnd(distance);
    distance = 0;
    area.style.userSelect = "";
    const swallow = (event: Event) => event.stopPropagation();
    window.addEventListener("click", swallow, { capture: true, once: true });
    setTimeout(() => window.removeEventListener("click", swallow, { capture: true }), 0);
  };

  const controller = new AbortController();
  const { signal } = controller;
  area.addEventListener(
    "touchstart",
    ({ touches: [finger], target }) => finger && begin(finger.clientX, finger.clientY, target),
    { signal, passive: true },
  );
  area.addEventListener(
    "touchmove",
    (event) => {
      const [finger] = event.touches;
      if (finger && move(finger.clientX, finger.clientY) && event.cancelable)
        event.preventDefault();
    },
    { signal, passive: false },
  );
  area.addEventListener("touchend", end, { signal });
  area.addEventListener("touchcancel", end, { signal });
  area.addEventListener(
    "mousedown",
    (event) => event.button === 0 && begin(event.clientX, event.clientY, event.target),
    { signal },
  );
  window.addEventListener(
    "mousemove",
    (event) => {
      if (start && event.buttons === 0) end();
      else if (move(event.clientX, event.clientY)) event.preventDefault();
    },
    { signal },
  );
  window.addEventListener("mouseup", end, { signal });
  return () => controller.abort();
}

const IS_AT = {
  top: (view: HTMLElement) => view.scrollTop <= 0,
  // Clipped texts overflow too, but don't scroll.
  bottom: (view: HTMLElement) =>
    !/auto|scroll/.test(getComputedStyle(view).overflowY) ||
    view.scrollHeight - view.clientHeight - view.scrollTop <= 1,
};

/** Whether every scrolling view around the pressed element, even outside the area, is at `end`. */
function standsAt(end: keyof typeof IS_AT, pressed: HTMLElement | null) {
  for (let one = pressed; one; one = one.parentElement) {
    if (!IS_AT[end](one)) return false;
  }
  return true;
}
