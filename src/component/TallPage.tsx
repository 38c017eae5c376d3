import type { ReactNode } from "react";
import { ScrollView } from "./ScrollView";

interface TallPageProps {
  leastHeight: number;
  children: ReactNode;
}

/**
 * For a table or a list that takes what cards or a chart above it leave of the screen. On a phone
 * that lies on its side that would be nothing: there the whole keeps its least height and scrolls.
 */
export const TallPage = ({ leastHeight, children }: TallPageProps) => (
  <ScrollView
    showsVerticalScrollIndicator={false}
    contentContainerStyle={{ height: "100%", minHeight: leastHeight }}
  >
    {children}
  </ScrollView>
);
