import {
  asId,
  asNumber,
  asPage,
  asRows,
  asText,
  asTextOrEmpty,
  type Checked,
  type Id,
  required,
} from "@/core/reading/answer";
import { dataOf } from "@/core/reading/success";
import {
  fetchPatrolConfigList,
  getPermissionMarketWithPatrol,
  savePatrolConfig,
} from "@/session/api/gateway";
import { accepted } from "@/session/api/request";

/** Market ids are compared and sent as numbers, although the server sends some as strings. */
const marketId = required(asNumber);

const readConfigs = asPage({
  staffId: required(asId),
  staffName: asText,
  targetNum: asNumber,
  marketList: asRows({ marketId, marketName: asTextOrEmpty }),
});

const readMarkets = asPage({
  codeValue: marketId,
  codeName: asTextOrEmpty,
  rem: asText,
});

/** One salesperson's weekly target and markets. */
export type PatrolConfig = Checked<typeof readConfigs>["rows"][number];
/** A market that a salesperson may be given. */
export type PatrolMarketOption = Checked<typeof readMarkets>["rows"][number];

export interface PatrolChange {
  staffId: Id;
  targetNum: number;
  marketList: { marketId: number }[];
}

export const patrolApi = {
  configs: async (): Promise<PatrolConfig[]> =>
    readConfigs(dataOf(await fetchPatrolConfigList())).rows,
  markets: async (staffId: Id): Promise<PatrolMarketOption[]> =>
    readMarkets(dataOf(await getPermissionMarketWithPatrol({ staffId }))).rows,
  save: (change: PatrolChange): Promise<unknown> => savePatrolConfig(change).then(accepted),
};
