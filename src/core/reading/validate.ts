/** Rules for what people type. */
export const validateUtils = {
  isPhoneNumber: (text: unknown): boolean => /^1\d{10}$/.test(String(text)),

  /** Only digits; the empty text passes. */
  isPureNumber: (text: unknown): boolean => /^\d*$/.test(String(text)),

  isEmpty: (value: string | number | null | undefined): boolean => !String(value ?? "").trim(),

  isNumberWithDecimal: (text: unknown): boolean => /^-?\d+(\.\d+)?$/.test(String(text)),
};
