/*
 * Draws small icons in two layers. A name selects an entry of the table, whose `ground` is filled
 * with `color` and whose `sign` is drawn over it in white lines. Both paths use the coordinates of
 * the view box, so `size` scales them together.
 */
import { colors } from "@/core/look/colors";
import { Path, Svg } from "@/core/platform/vector";

/**
 * A circle of radius 11 around (12, 12), in two half arcs because a single arc can't end where it
 * starts.
 */
const DISC = "M12 1a11 11 0 1 0 0 22a11 11 0 1 0 0-22";
/**
 * A square from 1 to 23 with corners of radius 6. The margin of 1 leaves room for the outer half
 * of the 1.4 wide outline, 0.7.
 */
const TILE = "M7 1h10a6 6 0 0 1 6 6v10a6 6 0 0 1-6 6H7a6 6 0 0 1-6-6V7a6 6 0 0 1 6-6";

/** White icons on a coloured shape, in a 24×24 box. */
const PICTURES = {
  digital_phone: {
    ground: TILE,
    color: colors.businessActive,
    sign: "M8 6h5.5L16 8.5V18H8zM11 12.5h2V15h-2z",
  },
  digital_wechat: {
    ground: TILE,
    color: colors.greenDown,
    sign: "M8 7.5h8a2 2 0 0 1 2 2v4a2 2 0 0 1-2 2h-4L9 18v-2.5H8a2 2 0 0 1-2-2v-4a2 2 0 0 1 2-2M10 11.5h.1M14 11.5h.1",
  },
  digital_account_source: {
    ground: TILE,
    color: colors.comDkColor,
    sign: "M12 6.5a2.5 2.5 0 1 0 0 5a2.5 2.5 0 1 0 0-5M7 17.5c.5-2.3 2.3-3.3 5-3.3s4.5 1 5 3.3",
  },
  digital_add: { ground: DISC, color: colors.businessActive, sign: "M12 7v10M7 12h10" },
  digital_delete: { ground: DISC, color: colors.clientActive, sign: "M7 12h10" },
  delete_img: { ground: DISC, color: colors.fontGray, sign: "M8.5 8.5l7 7M15.5 8.5l-7 7" },
  checked: { ground: DISC, color: colors.businessActive, sign: "M7 12.5l3.5 3.5L17 9" },
  un_check: { ground: DISC, color: undefined, sign: undefined },
};

/**
 * Derived from the table, so a new entry there is at once a valid name.
 */
export type PictureName = keyof typeof PICTURES;

/** The small pictures of the asset screens. */
export function Picture({ name, size }: { name: PictureName; size: number }) {
  const { ground, color, sign } = PICTURES[name];
  // An entry without a colour, such as `un_check`, becomes a hollow grey outline.
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Path d={ground} fill={color ?? "none"} stroke={color ?? colors.border9} strokeWidth={1.4} />
      {sign && (
        <Path
          d={sign}
          fill="none"
          stroke={colors.fontWhite}
          strokeWidth={ground === DISC ? 2.2 : 1.5}
          strokeLinecap="round"
          strokeLinejoin="round"
        />
      )}
    </Svg>
  );
}
