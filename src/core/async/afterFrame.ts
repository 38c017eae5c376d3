type Stop = () => void;

/** Begins work once the next frame is on screen. Returns what cancels it, or stops it if begun. */
export function afterFrame(work: () => Stop | undefined): Stop {
  let stop: Stop | undefined;
  let timer: ReturnType<typeof setTimeout> | undefined;
  // A frame's callback runs before it is drawn.
  const frame = requestAnimationFrame(() => {
    timer = setTimeout(() => {
      stop = work();
    }, 0);
  });
  return () => {
    cancelAnimationFrame(frame);
    clearTimeout(timer);
    stop?.();
  };
}
