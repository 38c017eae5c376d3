/*
 * Registers the two AI screens: their parameter types are merged into the shared `RouteParams`,
 * and each loader imports its screen's module only when it is called.
 */
import type { RouteEntry } from "@/core/navigation/routeTable";
import type { AssistantEntry } from "./pageTypes";

declare module "@/core/navigation/routeTable" {
  interface RouteParams {
    AIChatScreen: undefined;
    AIAssistantMain: { data?: AssistantEntry; config?: Record<string, unknown> } | undefined;
  }
}

export const AIChatRoutes: RouteEntry[] = [
  { name: "AIChatScreen", load: () => import("./AIChatScreen").then((file) => file.AIChatScreen) },
  {
    name: "AIAssistantMain",
    load: () => import("./ai_assistant/AIAssistantMain").then((file) => file.AIAssistantMain),
  },
];
