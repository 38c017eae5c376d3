import { render, screen } from "@testing-library/react";
import { expect, it, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { fetchWxCustomerContacts } from "@/session/api/workphone";
import { ChatModal } from "./ChatModal";

vi.mock("@shopify/flash-list", () => ({}));
vi.mock("@/session/api/workphone");

it.each([null, "小鹿女装", { id: 5 }])("makes no request when a page sends %j", (contact) => {
  render(
    <OverlayHost>
      <ChatModal visible wxContactInfo={contact} onClose={() => {}} />
    </OverlayHost>,
  );
  expect(screen.getByRole("heading").textContent).toBe("的聊天记录");
  screen.getByText("暂无聊天记录");
  expect(fetchWxCustomerContacts).not.toHaveBeenCalled();
});
