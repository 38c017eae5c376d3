import { expect, it } from "vitest";
import { ReferenceDataStore } from "./ReferenceDataStore";

const entry = (codeValue: number, codeName: string) => ({ codeValue, codeName });

it("gives all cities on the first ask, from one request that others share", async () => {
  let requests = 0;
  const fetchDictData = async () => {
    requests += 1;
    return {
      code: 0,
      data: {
        addressDictList: [
          { ...entry(1, "浙江"), items: [entry(11, "杭州"), entry(12, "宁波")] },
          { ...entry(2, "北京"), items: [entry(21, "北京")] },
        ],
        customerTagsDictList: [entry(5, "老客户")],
      },
    };
  };
  const gateway = async () => ({ fetchDictData }) as never;
  const store = new ReferenceDataStore(gateway);
  const [cities, tags] = await Promise.all([
    store.loadPopData("allCity"),
    store.loadPopData("customerTagsDictList"),
  ]);
  expect(cities?.map(({ codeName }) => codeName)).toEqual(["杭州", "宁波", "北京"]);
  expect([tags, requests]).toEqual([[entry(5, "老客户")], 1]);
});
