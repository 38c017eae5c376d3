/*
 * Checks that each of the seven groupings splits the same opportunities without losing or
 * repeating one, by comparing the groups' sum with the dashboard's `potentialNum`. It does so as
 * three different phones, for today alone and for a range from 2000 on.
 */
import { expect, test } from "vitest";
import { createBackend } from "../../backend";
import { dayOf } from "../../businessTime";
import { gatewayCaller } from "../../gatewayCaller";
import { sumOf } from "../../world/crm/select";
import { deviceOf, PHONES } from "../../world/sessions";

type Groups = { rows: { groupName: string; totalNum: number }[] };

test.each(["first", "boss", "seller"] as const)(
  "each grouping holds all opportunities that the %s phone sees",
  async (holder) => {
    const backend = createBackend();
    const ask = gatewayCaller(backend, PHONES[holder]);
    const { staffId } = deviceOf(backend.world, PHONES[holder]);
    const endDate = dayOf(backend.world.now());
    for (const startDate of [endDate, "2000-01-01"]) {
      const { potentialNum } = await ask("daily-coreIndex-potential", { startDate, endDate });
      const filter = { createdDateBegin: startDate, createdDateEnd: endDate, staffId };
      for (const groupType of [1, 2, 3, 4, 5, 6, 7]) {
        const { rows } = await ask<Groups>("stat-potentialUserGroupStat", { ...filter, groupType });
        expect(sumOf(rows, (row) => row.totalNum)).toBe(potentialNum);
        // A group whose id is absent from its dictionary would show up here without a name.
        expect(rows.filter((row) => !row.groupName)).toEqual([]);
      }
      // The same filter without `groupType` must fail rather than fall back to some grouping.
      await expect(ask("stat-potentialUserGroupStat", filter)).rejects.toThrow("groupType");
    }
  },
);
