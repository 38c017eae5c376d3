import { expect, it } from "vitest";
import { answerCalls } from "@/testing/answerCalls";
import { queryPelmarEmployeeCustomers } from "./customers";
import { getRelatedGroups, getWxFriendDetail } from "./friends";
import { getAiTaskContext } from "./tasks";

it("cleans up a friend's labels, groups and identity", async () => {
  const data = {
    wxLabels: [" 大客户 ", "", 5],
    identityKind: "BOSS",
    groups: [{ wxUserId: 12 }],
    a: 1,
  };
  answerCalls({ code: 0, data }, { code: 0, data: { identityKind: "PEER" } }, { code: 0 });
  const detail = async () => (await getWxFriendDetail({ wxContactId: 7 })).data;
  expect(await detail()).toEqual({
    wxLabels: ["大客户"],
    identityLabels: [],
    groups: [{ wxUserId: "12" }],
    a: 1,
  });
  expect(await detail()).toEqual({ wxLabels: [], identityLabels: [], identityKind: "PEER" });
  await expect(detail()).rejects.toThrow();
});

it("always returns a list of related groups", async () => {
  answerCalls({ code: 0, data: { total: 0 } });
  const page = { wxContactId: 7, pageIndex: 1, pageSize: 20 };
  expect((await getRelatedGroups(page)).data).toEqual({ total: 0, list: [] });
});

it("says why Pelmar customers can't be loaded", async () => {
  const items = [{ customerId: 1 }];
  answerCalls({ code: 0, data: { items } }, { code: 1, msg: "未绑定" }, { code: 0, data: {} });
  const query = () => queryPelmarEmployeeCustomers(["13800000000"], "s");
  expect(await query()).toEqual(items);
  await expect(query()).rejects.toThrow("未绑定");
  await expect(query()).rejects.toThrow("Pelmar客户查询暂不可用，请稍后重试");
});

it("returns a task context only with a valid contract", async () => {
  answerCalls({ code: 1 }, { code: 0, data: {} });
  await expect(getAiTaskContext("s")).rejects.toThrow("任务状态暂不可用，请稍后重试");
  await expect(getAiTaskContext("s")).rejects.toMatchObject({ code: "TASK_CONTRACT_INVALID" });
});
