import type { Samples } from "../samples";

export const samples: Samples = {
  // The page itself is drawn by the phone's web view: the app draws only its title.
  WebScreen: (world) => ({
    params: { url: `${world.origin}/crm-mini/phone/`, title: "客户跟进" },
    shows: "客户跟进",
  }),
};
