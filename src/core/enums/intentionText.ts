import { intentionOptions } from "./crm";

type Code = string | number;

export function getIntentionTxt(intention: Code | null | undefined): string {
  if (!intention) return "-";
  const grade = intentionOptions.find((option) => option.codeValue === Number(intention));
  return grade?.codeName ?? " -";
}
