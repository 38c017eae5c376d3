import { fireEvent, render, screen } from "@testing-library/react";
import { expect, it } from "vitest";
import { MetricBlock } from "./MetricBlock";

it("shows the partner the labels of both groups and nothing to open", () => {
  render(<MetricBlock />);
  for (const [group, cards] of Object.entries({ 数字资产: 4, 服务数据: 5 })) {
    fireEvent.click(screen.getByRole("tab", { name: group }));
    expect(screen.getByText("当前测试账号暂无统计数据")).toBeTruthy();
    expect(screen.getAllByText("—")).toHaveLength(cards);
    expect(screen.queryAllByRole("button")).toEqual([]);
  }
});
