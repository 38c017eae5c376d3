import { useState } from "react";
import { StyleSheet } from "react-native";
import { type Instant, shanghaiDay } from "@/core/date/businessDay";
import { Sheet } from "../../overlay/Sheet";
import { theme } from "../../theme";
import { PanelHeader } from "../wheel/PanelHeader";
import { Wheel, WheelColumn } from "../wheel/WheelColumn";
import { momentColumns, onRealDay, startingMoment, turnMoment } from "./businessMoment";

interface BusinessDatePickerProps {
  visible: boolean;
  title: string;
  mode?: "day" | "dayAndTime";
  /** The day or instant that each opening starts from; by default now. */
  value?: Instant | null | undefined;
  /** Gets "YYYY-MM-DD", or with the time a `contactTimestamp`. `onClose` is called first. */
  onConfirm: (chosen: string) => void;
  /** Called once for each closing, confirmed or not. */
  onClose: () => void;
}

/** Chooses a day, or a day and a time, in UTC+8 wherever the phone is. It opens above a sheet too. */
export function BusinessDatePicker(props: BusinessDatePickerProps) {
  const { visible, title, onClose } = props;
  const withTime = props.mode === "dayAndTime";
  const { start, moment, setMoment } = useMoment(visible, props.value);

  const cancel = () => {
    if (visible) onClose();
  };
  const confirm = () => {
    if (!visible) return;
    onClose();
    props.onConfirm(withTime ? moment : shanghaiDay(moment));
  };
  return (
    <Sheet
      visible={visible}
      title={title}
      onClose={onClose}
      maskClosable
      scrolls={false}
      contentStyle={styles.content}
      header={
        <PanelHeader left={{ text: "取消", onPress: cancel }} onOk={confirm}>
          {title}
        </PanelHeader>
      }
    >
      <Wheel>
        {momentColumns(moment, start, withTime).map(({ part, ...column }) => (
          <WheelColumn
            key={part}
            {...column}
            onChange={(turned) => setMoment((shown) => turnMoment(shown, part, turned))}
          />
        ))}
      </Wheel>
    </Sheet>
  );
}

/** What the wheels show: on each opening the value, then the user's changes. */
function useMoment(visible: boolean, value: Instant | null | undefined) {
  const [start, setStart] = useState(() => startingMoment(value));
  const [turned, setMoment] = useState(start);
  const [wasVisible, setWasVisible] = useState(visible);
  if (visible !== wasVisible) {
    setWasVisible(visible);
    if (visible) {
      const opening = startingMoment(value);
      setStart(opening);
      setMoment(opening);
    }
  }
  return { start, moment: onRealDay(turned), setMoment };
}

const styles = StyleSheet.create({ content: { paddingVertical: theme.space.l } });
