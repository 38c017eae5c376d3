import { NavigationContext } from "@react-navigation/native";
import { act, fireEvent, render, screen, waitFor } from "@testing-library/react";
import type { ComponentProps, ContextType, ReactNode } from "react";
import { Pressable } from "react-native";
import { expect, it, vi } from "vitest";
import { OverlayHost } from "@/component/overlay/OverlayHost";
import { CommonStore } from "@/session/commonStore";
import { startLocalApp } from "@/testing/localApp";
import { addContact } from "../../../server/world/contacts";
import { addCrmTag, crmTagsOf, tagContact } from "../../../server/world/crmTags";
import { deviceOf, PHONES } from "../../../server/world/sessions";
import { CrmTagsSection } from "./CrmTagsSection";

const GET = "/api/workphone/crm-tags/contact/get";

const drawnTexts = vi.hoisted((): unknown[] => []);
vi.mock("@/component/Text", async (original) => {
  const kit = await original<typeof import("@/component/Text")>();
  const Text = (props: ComponentProps<typeof kit.Text>) => {
    drawnTexts.push(props.children);
    return kit.Text(props);
  };
  return { ...kit, Text };
});

async function tagsOnScreen({ focused = true } = {}) {
  const server = await startLocalApp();
  const { world } = server;
  const { staffId } = deviceOf(world, PHONES.first);
  const listeners = new Map<string, () => void>();
  const navigation = {
    isFocused: () => focused,
    addListener: (event: string, listener: () => void) => {
      listeners.set(event, listener);
      return () => {};
    },
  } as unknown as ContextType<typeof NavigationContext>;
  return {
    server,
    staffId,
    focus: () => act(() => listeners.get("focus")?.()),
    friendWith(...names: string[]) {
      const friend = addContact(world, { staffId, nickname: "好友" });
      tagContact(
        world,
        friend,
        names.map((name) => addCrmTag(world, name).id),
      );
      return friend.wxContactId;
    },
    wrapper: ({ children }: { children: ReactNode }) => (
      <OverlayHost>
        <NavigationContext.Provider value={navigation}>{children}</NavigationContext.Provider>
      </OverlayHost>
    ),
  };
}

const row = (id: string) => <CrmTagsSection wxContactId={id} variant="task-inline" />;
const press = async (name: string, role = "button") => {
  const control = await screen.findByRole(role, { name }, { timeout: 10_000 });
  await waitFor(() => expect(control.getAttribute("aria-disabled")).not.toBe("true"));
  fireEvent.click(control);
};

it("loads on focus, and a reused row never shows the previous contact's tags", async () => {
  const { server, friendWith, wrapper, focus } = await tagsOnScreen({ focused: false });
  const view = render(row(friendWith("😀二三四五六七八九", "新款", "补单")), { wrapper });
  await act(() => new Promise((resolve) => setTimeout(resolve, 20)));
  expect(server.requests.filter(({ path }) => path === GET)).toEqual([]);
  focus();
  await screen.findByText("😀二三四五六七八… · 新款");
  // Separate from the names, which are cut on a narrow phone.
  screen.getByText("+1");

  drawnTexts.length = 0;
  view.rerender(row(friendWith()));
  expect(drawnTexts).toEqual(["客户标签", "读取中…", "只读"]);
});

it("keeps its presses from the card around it, even if failed or read-only", async () => {
  const { server, staffId, friendWith, wrapper } = await tagsOnScreen();
  crmTagsOf(server.world).readers.add(staffId);
  server.fault(GET, { envelope: { code: -5, msg: "忙" } });
  const onPress = vi.fn();
  render(<Pressable onPress={onPress}>{row(friendWith("新款"))}</Pressable>, { wrapper });
  await press("重试读取客户标签");
  await screen.findByText("新款");
  // A browser gives the press of a disabled button to the element around it.
  fireEvent.click(screen.getByText("只读").closest("button")?.parentElement as Element);
  expect(onPress).not.toHaveBeenCalled();
});

it("keeps the ticks when the row goes, and every section shows what was saved", async () => {
  const { friendWith, wrapper } = await tagsOnScreen();
  const id = friendWith();
  const both = (hasRow: boolean) => (
    <>
      {hasRow && row(id)}
      <CrmTagsSection wxContactId={id} />
    </>
  );
  const view = render(both(true), { wrapper });
  await press("添加客户标签");
  await press("实体店", "checkbox");
  view.rerender(both(false));
  await press("完成");
  await screen.findByRole("button", { name: "编辑" });
  await waitFor(() => expect(screen.getByLabelText("Lunoa标签").textContent).toContain("实体店"));
});

it("a tick re-renders one of 500 chips, and only another login closes the editor", async () => {
  const { server, friendWith, wrapper } = await tagsOnScreen();
  for (let n = 0; n < 500; n += 1) addCrmTag(server.world, `标签${n}`);
  render(<CrmTagsSection wxContactId={friendWith()} />, { wrapper });
  await press("编辑");
  const chip = await screen.findByText("标签7", {}, { timeout: 10_000 });
  drawnTexts.length = 0;
  fireEvent.click(chip);
  expect(drawnTexts.filter((text) => /^标签\d/.test(String(text)))).toEqual(["标签7"]);

  const changeUser = (change: object) =>
    act(() => CommonStore.setBusinessUser({ ...CommonStore.user, ...change }));
  changeUser({});
  expect(chip.isConnected).toBe(true);
  changeUser({ staffId: 7, staffIdText: "7" });
  expect(chip.isConnected).toBe(false);
}, 30_000);
