import gradeA from "@/resource/intention/intention_A.png";
import gradeAMinus from "@/resource/intention/intention_A_minus.png";
import gradeAPlus from "@/resource/intention/intention_A_plus.png";
import gradeB from "@/resource/intention/intention_B.png";
import { EIntention } from "../enums/crm";

const BADGES: Partial<Record<string, number>> = {
  [EIntention.A_PLUS]: gradeAPlus,
  [EIntention.A]: gradeA,
  [EIntention.A_MINUS]: gradeAMinus,
  [EIntention.B]: gradeB,
};

/** The badge of an intention grade; empty for no grade and for an unknown one. */
export const getIntentionImgSource = (
  intention: EIntention | string | null | undefined,
): number | "" => BADGES[String(intention)] ?? "";
