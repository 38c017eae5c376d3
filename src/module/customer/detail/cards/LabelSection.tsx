/*
 * Shows a titled card of labels in the look of its variant.
 */
import { LabelCard, Labels, NoLabels } from "@/module/tags/LabelCard";

interface LabelSectionProps {
  title: string;
  note: string;
  labels: readonly string[];
  variant?: "wechat" | "ai";
}

export function LabelSection({ title, note, labels, variant = "wechat" }: LabelSectionProps) {
  // Without labels the AI card disappears, while the WeChat card stays and says there are none.
  if (variant === "ai" && labels.length === 0) return null;
  return (
    <LabelCard title={title} aside={note}>
      {labels.length > 0 ? (
        <Labels tone={variant} names={labels} />
      ) : (
        <NoLabels text="暂无微信标签" />
      )}
    </LabelCard>
  );
}
