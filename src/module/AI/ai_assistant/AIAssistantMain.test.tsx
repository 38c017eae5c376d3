/*
 * Checks that typing a question and re-rendering the chat screen leave the existing answer alone,
 * by counting the calls of `cardIn`.
 */
import { fireEvent, render, screen } from "@testing-library/react";
import type { ComponentProps } from "react";
import { expect, it, vi } from "vitest";
import { AIAssistantMain } from "./AIAssistantMain";
import { cardIn } from "./components/card";

vi.mock("@react-navigation/native", async (real) => ({
  ...(await real()),
  // The real hook throws outside a navigator, and the screen is rendered here without one. The
  // other exports stay real.
  useFocusEffect: () => {},
}));
// `cardIn` is called once per render of an answer.
vi.mock("./components/card", { spy: true });

it("re-renders no bubble while typing, nor when the screen itself re-renders", () => {
  const chat = (label: string) => {
    // Only the parts of the props that the screen reads while rendering; the cast covers the rest.
    const props = { navigation: {}, route: { params: { data: { label } } } };
    return <AIAssistantMain {...(props as ComponentProps<typeof AIAssistantMain>)} />;
  };
  const { rerender } = render(chat("AI 助手"));
  expect(cardIn).toHaveBeenCalledOnce();

  fireEvent.change(screen.getByLabelText("问题"), { target: { value: "问" } });
  // Throws if the button is missing, which proves that the typed text took effect. Likewise,
  // finding the new title below proves that the screen did re-render; without these checks an
  // unchanged count could mean that nothing happened.
  screen.getByRole("button", { name: "发送" });
  rerender(chat("小助手"));
  screen.getByText("小助手");
  expect(cardIn).toHaveBeenCalledOnce();
}, 30_000);
