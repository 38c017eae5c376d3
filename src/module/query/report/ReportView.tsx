import { memo, useContext, useMemo } from "react";
import { View } from "react-native";
import { Boundary } from "@/component/Boundary";
import { box, type } from "../look";
import { FewRows } from "../scroll/NearView";
import { Block } from "./Block";
import { Captions, ReportText } from "./ReportText";
import { type BlockNode, INVALID_REPORT, type ReportModel, reportModel } from "./reportModel";

/**
 * In a report with more blocks than this, even short lists add up, so they too render only the rows
 * near the view.
 */
const MANY_BLOCKS = 24;

const countBlocks = (nodes: BlockNode[]): number =>
  nodes.reduce((sum, { children }) => sum + 1 + countBlocks(children), 0);

function modelIfValid(bundle: unknown): ReportModel | undefined {
  try {
    return reportModel(bundle);
  } catch {
    return undefined;
  }
}

/** Renders a report bundle as the server sent it. Needs a `ScrollArea` around it. */
export const ReportView = memo(function ReportView({ bundle }: { bundle: unknown }) {
  const model = useMemo(() => modelIfValid(bundle), [bundle]);
  const few = useContext(FewRows);
  if (!model) return <Invalid />;
  return (
    <Boundary fallback={Invalid}>
      <FewRows.Provider value={countBlocks(model.blocks) > MANY_BLOCKS ? 0 : few}>
        <View testID="sealed-report" style={box.column}>
          <View>
            <ReportText role="heading" style={type.title} text={model.title} />
            <ReportText style={type.caption} text={model.subtitle} />
          </View>
          {model.blocks.map((node) => (
            <Block key={node.id} node={node} />
          ))}
          <Captions lines={model.footer} />
        </View>
      </FewRows.Provider>
    </Boundary>
  );
});

const Invalid = () => <ReportText role="alert" style={type.warning} text={INVALID_REPORT} />;
