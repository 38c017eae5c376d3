import { ASSISTANTS } from "../../src/module/AI/pageTypes";
import { first, type Samples } from "../samples";

// Neither screen asks the server before a question is sent.
const welcomeMessage = "**本周**热销\n\n|款式|件数|\n|---|---|\n|羊毛开衫|420|";

export const samples: Samples = {
  AIChatScreen: () => ({ shows: "AI 智能跟进" }),
  AIAssistantMain: () => ({
    params: { data: first(ASSISTANTS.slice(1)), config: { welcomeMessage } },
    shows: "羊毛开衫",
  }),
};
