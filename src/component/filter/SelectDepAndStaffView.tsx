/*
 * Shows the chosen department and staff member side by side and lets the user change either. The
 * choices live in a `DepAndStaffStore`, and the observer redraws when they change there. A
 * department is picked on another screen, which answers through a callback, while staff are picked
 * in a drawer kept here. Either way the choice goes into the store first, and then both ids are
 * reported together.
 */
import { observer } from "mobx-react-lite";
import { useCallback, useEffect, useRef, useState } from "react";
import { StyleSheet, View } from "react-native";
import { colors } from "@/core/look/colors";
import { toastFailure } from "@/core/look/toastFailure";
import { NavigationService } from "@/core/navigation/NavigationService";
import { DEPARTMENT_SCREEN } from "@/core/navigation/routeNames";
import type { FilterOption, OptionValue } from "../select/option";
import {
  type DepAndStaff,
  DepAndStaffStore,
  type IDepItem,
  type LoadStaff,
} from "./DepAndStaffStore";
import { type DrawerHandle, DrawerView } from "./DrawerView";
import { SelectOptionComponent } from "./SelectOptionComponent";

interface SelectDepAndStaffViewProps {
  /** Read once, when the selector is first shown. */
  defaultData?: DepAndStaff;
  /** In place of `defaultData`, for a screen that needs the chosen names too. */
  store?: DepAndStaffStore;
  /** Loads the staff to choose from; by default those of the department. */
  loadStaff?: LoadStaff;
  hideStaff?: boolean;
  hideDep?: boolean;
  onChangeData: (choice: {
    depId: OptionValue | undefined;
    staffId: OptionValue | undefined;
  }) => void;
}

/** Chooses a department and one of its staff. */
export const SelectDepAndStaffView = observer((props: SelectDepAndStaffViewProps) => {
  const { hideStaff = false, hideDep = false, onChangeData } = props;
  // The initializer runs only on the first render, so a different `store`, `defaultData` or
  // `loadStaff` passed later has no effect.
  const [store] = useState(
    () => props.store ?? new DepAndStaffStore(props.defaultData ?? {}, props.loadStaff),
  );
  const drawer = useRef<DrawerHandle>(null);

  // A failed load is shown as a toast and goes no further, so callers needn't wait for it or catch
  // anything.
  const loadStaff = useCallback(() => {
    store.getStaffByDepId().catch(toastFailure);
  }, [store]);
  useEffect(() => {
    if (!hideStaff) loadStaff();
    return store.dispose;
  }, [store, hideStaff, loadStaff]);

  // Reads the ids from the store, so it must run after the store has been updated.
  const report = () => onChangeData({ depId: store.depId, staffId: store.staffId });
  // The old staff member belongs to the former department, so the choice is cleared before the new
  // list is loaded. The report comes last but doesn't wait for that load, so the screen gets the
  // new department without the old staff member.
  const chooseDepartment = (department: IDepItem) => {
    store.setDepartment(department);
    if (!hideStaff) {
      store.clearStaff();
      loadStaff();
    }
    report();
  };
  const chooseStaff = (_: unknown, option: FilterOption) => {
    store.chooseStaff(option);
    report();
  };

  return (
    <View style={styles.row}>
      {!hideDep && (
        <SelectOptionComponent
          title="部门"
          name={store.depName}
          onPress={() =>
            NavigationService.navigate(DEPARTMENT_SCREEN, {
              depId: store.depId,
              handleSelectCallback: chooseDepartment,
            })
          }
        />
      )}
      {!hideStaff && (
        <>
          <SelectOptionComponent
            title="业务员"
            name={store.staff.result?.codeName}
            onPress={() => drawer.current?.show()}
          />
          <DrawerView ref={drawer} item={store.staff} onChanged={chooseStaff} />
        </>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    flexDirection: "row",
    alignItems: "center",
    gap: 16,
    paddingHorizontal: 15,
    backgroundColor: colors.bgWhite,
  },
});
