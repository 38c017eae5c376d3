type Stop = () => void;

/**
 * Runs `work` after the next frame has been drawn. The returned function cancels it or, once it has
 * begun, stops it.
 */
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
