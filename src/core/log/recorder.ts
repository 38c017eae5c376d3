/** Writes a readable line to the phone's log file. */
export function Log2File(_value: unknown): void {}
