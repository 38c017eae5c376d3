/*
 * Opens the pickers for departments, dictionary entries and staff. The first two expect the first
 * entry of their source, the last a fixed name.
 */
import { commonDictionaries } from "../../server/world/dictionaries";
import { first, type Samples } from "../samples";

/** `IFromType.staff`, whose file can't be loaded without the app. */
const ALL_STAFF = 1;

export const samples: Samples = {
  DepartmentScreen: (world) => ({
    params: {},
    shows: first(world.departments).depName,
  }),
  DictDataSelectView() {
    // A missing list becomes an empty one, on which `first` throws its own message.
    const dataSource = commonDictionaries().customerSourceDictList ?? [];
    return {
      params: { dataSource, itemKey: "source", title: "客户来源", onConfirm() {} },
      shows: first(dataSource).codeName,
    };
  },
  SearchListView: () => ({
    params: { item: { title: "员工", fromType: ALL_STAFF }, itemKey: "staff", onPressOneItem() {} },
    shows: "陈志强",
  }),
};
