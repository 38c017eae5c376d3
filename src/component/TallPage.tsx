import type { ReactNode } from "react";
import { ScrollView } from "./ScrollView";

interface TallPageProps {
  leastHeight: number;
  children: ReactNode;
}

/**
 * For a table or list that fills the screen below cards or a chart. In landscape no room would be
 * left for it, so the page keeps `leastHeight` and scrolls.
 */
export const TallPage = ({ leastHeight, children }: TallPageProps) => (
  <ScrollView
    showsVerticalScrollIndicator={false}
    contentContainerStyle={{ height: "100%", minHeight: leastHeight }}
  >
    {children}
  </ScrollView>
);
