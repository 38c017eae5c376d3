import type { RouteEntry } from "@/core/navigation/routeTable";
import type { Id } from "@/core/reading/answer";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    /** With a customer, the page opens on that customer's orders. */
    PelmarScreen: { boundCustomerId?: Id } | undefined;
  }
}

export const pelmarRoute: RouteEntry<"PelmarScreen"> = {
  name: "PelmarScreen",
  load: () => import("./testPage/PelmarScreen").then((file) => file.PelmarScreen),
  getId: ({ params }) => String(params?.boundCustomerId),
};
