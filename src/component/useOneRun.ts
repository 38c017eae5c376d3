import { useRef, useState } from "react";

/**
 * Whether a control's job is running, and a function that starts one unless another is still
 * running.
 */
export function useOneRun(): [running: boolean, run: (job: () => Promise<unknown>) => void] {
  const [running, setRunning] = useState(false);
  // A second press can come before the control is rendered as disabled.
  const isTaken = useRef(false);
  const run = async (job: () => Promise<unknown>) => {
    if (isTaken.current) return;
    isTaken.current = true;
    setRunning(true);
    try {
      await job();
    } finally {
      isTaken.current = false;
      setRunning(false);
    }
  };
  return [running, run];
}
