/*
 * Opens the asset screens. Three of them are recognised by the number of the member's first source
 * account, the approval by the name of the one who handed the assets over.
 */
import { assetsHeldBy, KIND } from "../../server/world/assets/assets";
import { checkOf } from "../../server/world/assets/check";
import { handOversOf } from "../../server/world/assets/handOvers";
import { staffOf } from "../../server/world/people";
import type { World } from "../../server/world/world";
import { first, type Samples } from "../samples";

const sourceAccount = (world: World, staffId: number) =>
  first(assetsHeldBy(world, staffId, KIND.source)).assetNumber;

export const samples: Samples = {
  DigitalAssetsScreen: (world, staffId) => ({
    params: { rowData: checkOf(world, staffId), submitCallback() {} },
    shows: sourceAccount(world, staffId),
  }),
  AssetsManageScreen: (world, staffId) => ({ shows: sourceAccount(world, staffId) }),
  AddAssetTransferScreen: (world, staffId) => ({
    params: { onSuccess() {} },
    shows: sourceAccount(world, staffId),
  }),
  ApprovalDetailScreen(world, staffId) {
    // A request waits for this member if they are its approver and it has no `end` yet. With none
    // waiting, `first` throws instead of opening the screen without an id.
    const waiting = handOversOf(world).filter((one) => one.approverId === staffId && !one.end);
    const { id, ownerId } = first(waiting);
    return { params: { id, bizType: 1, submitCallback() {} }, shows: staffOf(world, ownerId).name };
  },
};
