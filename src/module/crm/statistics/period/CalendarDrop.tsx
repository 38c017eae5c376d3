import {
  Pressable,
  type StyleProp,
  StyleSheet,
  useWindowDimensions,
  View,
  type ViewStyle,
} from "react-native";
import { PeriodDate } from "@/component/calendar/PeriodDate";
import type { Period } from "@/component/calendar/period";
import { useInsets } from "@/component/insets";
import { OverlayLayer } from "@/component/overlay/OverlayLayer";
import { theme } from "@/component/theme";

/** Where a row of periods stands in the window. */
export interface RowPlace {
  top: number;
  bottom: number;
}

interface CalendarDropProps {
  under: RowPlace;
  onConfirm: (period: Period) => void;
  onClose: () => void;
  style?: StyleProp<ViewStyle>;
}

const HEIGHT = 440;

/**
 * The range calendar under a row of periods, or higher if it wouldn't fit there. It is drawn above
 * all screens, so that no card or scroll view clips it, and the row itself can still be pressed.
 */
export function CalendarDrop({ under, onConfirm, onClose, style }: CalendarDropProps) {
  const { top, bottom, left, right } = useInsets();
  const lowerEdge = useWindowDimensions().height - bottom;

  const wanted = StyleSheet.flatten(style)?.height;
  const height = Math.min(typeof wanted === "number" ? wanted : HEIGHT, lowerEdge - top);
  const outside = { accessible: false, tabIndex: -1, onPress: onClose } as const;
  return (
    <OverlayLayer onBack={onClose}>
      <Pressable {...outside} style={[styles.band, { top: 0, height: Math.max(under.top, 0) }]} />
      <Pressable {...outside} style={[styles.band, styles.mask, { top: under.bottom }]} />
      <View
        role="dialog"
        aria-label="选择起止日期"
        style={[
          styles.band,
          style,
          { top: Math.min(under.bottom, lowerEdge - height), height, left, right },
        ]}
      >
        <PeriodDate
          visible
          onCancel={onClose}
          onConfirm={(_text, startDate, endDate) => onConfirm({ startDate, endDate })}
        />
      </View>
    </OverlayLayer>
  );
}

const styles = StyleSheet.create({
  band: { position: "absolute", left: 0, right: 0 },
  mask: { bottom: 0, backgroundColor: theme.color.popupMask },
});
