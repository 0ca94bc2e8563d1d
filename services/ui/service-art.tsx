/*
 * Holds the service emblems as data: each kind maps to its named gradients and a function that
 * draws its shapes. `ServiceIcon` asks `serviceArt` for a kind, turns the gradients into SVG
 * definitions, then calls `draw` with a function that makes a `url(#…)` reference from a
 * gradient's name. The drawings therefore know only local names, while the icon makes the
 * identifiers that keep two icons apart. Coordinates are those of the icon's 32 × 32 view box, and
 * shapes that give no `fill` stay hollow, because the icon's `Svg` sets it to "none".
 */
import type { ReactNode } from "react";
import { Circle, Ellipse, G, Line, Path, Rect } from "react-native-svg";

/**
 * In SVG y grows downwards, so a gradient from [16, 28] to [16, 4] begins at the bottom and runs
 * up.
 */
type Point = readonly [x: number, y: number];

/** A linear gradient between two points of the 32 × 32 view box. */
export type ArtGradient = { from: Point; to: Point; colors: readonly [string, string]; opacity?: number };

/**
 * Gradient names need to be unique within one emblem only, since `ServiceIcon` adds the kind and
 * an instance to them: "bg" and "stroke" recur below. `paint` takes any string, so a misspelt name
 * still compiles but refers to a gradient that isn't defined.
 */
export type Art = {
  /**
   * `from` gets the first colour and `to` the second, with one opacity for both, 1 if left out.
   * The points belong to the view box and not to the painted shape, so shapes that share a
   * gradient each show their own stretch of it.
   */
  gradients: Readonly<Record<string, ArtGradient>>;
  /** The shapes from back to front; `paint` gives the fill or stroke of a gradient by its name. */
  draw: (paint: (gradient: string) => string) => ReactNode;
};

/**
 * The outline starts and ends at the lower tip, (16, 28.4), and mirrors itself about x = 16. The
 * first curve is absolute and the rest are relative, so moving the heart means changing the `M`
 * and the `C` together.
 */
const HEART =
  "M16 28.4C8.8 23.6 3.6 19 3.6 13.4c0-3.8 2.9-6.6 6.4-6.6 2.5 0 4.7 1.3 6 3.5 1.3-2.2 3.5-3.5 6-3.5 3.5 0 6.4 2.8 6.4 6.6 0 5.6-5.2 10.2-12.4 15z";

/**
 * `serviceArt` falls back on this one, so it must suit a service of any kind. Its two gradients
 * run in opposite directions: the fill is darkest at the bottom, the outline palest at the top.
 */
const LOTUS: Art = {
  gradients: {
    bg: { from: [16, 28], to: [16, 4], colors: ["#B3136D", "#FF6FB5"], opacity: 0.92 },
    stroke: { from: [16, 4], to: [16, 28], colors: ["#FFC4E2", "#FF93C8"] },
  },
  // The side petals come after the filled middle one but are open strokes without a fill, so they
  // don't hide it. They mirror each other about x = 16: the left one starts at x = 8.2, the right
  // one at 23.8, which add up to 32.
  draw: (paint) => (
    <>
      <Path
        d="M16 3.4c4.6 5 6.6 9.8 6.6 14.2 0 5-2.6 8.6-6.6 10.2-4-1.6-6.6-5.2-6.6-10.2 0-4.4 2-9.2 6.6-14.2z"
        fill={paint("bg")}
        stroke={paint("stroke")}
        strokeWidth={1.3}
        strokeLinejoin="round"
      />
      <Path
        d="M8.2 16.4c-1.3-2.6-3.4-4.4-6.2-5.2-.5 8.2 3.6 14.8 11.4 16.8M23.8 16.4c1.3-2.6 3.4-4.4 6.2-5.2.5 8.2-3.6 14.8-11.4 16.8"
        stroke="#F0559F"
        strokeWidth={1.9}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
      <Path
        d="M16 9.8c3 3.5 3 7 0 10.2-3-3.2-3-6.7 0-10.2z"
        stroke="#FFE27A"
        strokeWidth={1}
        strokeLinejoin="round"
      />
      <Path d="M16 14v2.6" stroke="#FFE27A" strokeWidth={1.3} strokeLinecap="round" />
      <Circle cx={16} cy={23.2} r={1.3} fill="#FFE27A" />
    </>
  ),
};

/**
 * The keys are compared with the `kind` given to `serviceArt`. Being a `Map`, it finds nothing for
 * a word such as "constructor", where a plain object would return an inherited member instead of
 * letting the default emblem through. Of two entries with the same key the later would win
 * silently.
 */
const SERVICE_ART: ReadonlyMap<string, Art> = new Map<string, Art>([
  [
    "motivation",
    {
      gradients: {
        stem: { from: [16, 30], to: [16, 15], colors: ["#1E7A3C", "#6FD66B"] },
        "leaf-l": { from: [5, 13], to: [16, 24], colors: ["#9BE86F", "#2FA653"], opacity: 0.92 },
        "leaf-r": { from: [28, 10], to: [16, 21], colors: ["#B6F07C", "#38B25A"], opacity: 0.92 },
      },
      // The stem is a vertical line, whose bounding box has no width. A gradient measured by that
      // box wouldn't paint it, so this relies on the view box units that `ServiceIcon` sets. The
      // leaves come after the stem and cover its edge where they join it, at y = 25.2 and 21.2.
      draw: (paint) => (
        <>
          <Path d="M16 29.4V16.6" stroke={paint("stem")} strokeWidth={2.4} strokeLinecap="round" />
          <Path
            d="M16 25.2c-7.2.4-11.6-3.8-12.2-11 7.4-.4 11.8 3.8 12.2 11z"
            fill={paint("leaf-l")}
            stroke="#23884A"
            strokeWidth={1.1}
            strokeLinejoin="round"
          />
          <Path
            d="M16 21.2c.2-6.6 4.6-10.4 12.2-10 .2 7-4.6 10.6-12.2 10z"
            fill={paint("leaf-r")}
            stroke="#23884A"
            strokeWidth={1.1}
            strokeLinejoin="round"
          />
          <Circle cx={16} cy={8.4} r={3.2} fill="#FFD23F" />
          <Path
            d="M16 3.4V1.8M11.9 4.9l-1.1-1.1M20.1 4.9l1.1-1.1"
            stroke="#F59E0B"
            strokeWidth={1.6}
            strokeLinecap="round"
          />
        </>
      ),
    },
  ],
  [
    "music",
    {
      gradients: {
        band: { from: [5, 10], to: [27, 10], colors: ["#8B5CF6", "#F472B6"] },
        cup: { from: [16, 29], to: [16, 17], colors: ["#5B21B6", "#A874F8"] },
      },
      // The band goes first so that the cups hide its ends: these stop at y = 19.5, or 21 with the
      // round cap, while the cups begin at 17. The "cup" gradient is vertical, so both cups are
      // shaded alike although they stand at different x.
      draw: (paint) => (
        <>
          <Path
            d="M6 19.5V15a10 10 0 0 1 20 0v4.5"
            stroke={paint("band")}
            strokeWidth={3}
            strokeLinecap="round"
          />
          <Rect
            x={3}
            y={17}
            width={8}
            height={11.6}
            rx={3.6}
            fill={paint("cup")}
            stroke="#D9C6FF"
            strokeWidth={1.2}
          />
          <Rect
            x={21}
            y={17}
            width={8}
            height={11.6}
            rx={3.6}
            fill={paint("cup")}
            stroke="#D9C6FF"
            strokeWidth={1.2}
          />
          <Path d="M7 20.9v3.8M25 20.9v3.8" stroke="#F3EBFF" strokeWidth={1.6} strokeLinecap="round" />
        </>
      ),
    },
  ],
  [
    "union",
    {
      gradients: {
        bg: { from: [6, 7], to: [26, 27], colors: ["#FF5FA2", "#8B3DDB"], opacity: 0.94 },
        stroke: { from: [6, 7], to: [26, 27], colors: ["#FFC2DD", "#CFA8FF"] },
      },
      // Both arcs are centred on x = 16; the `s` command mirrors the control point before it,
      // which keeps their lowest point smooth. The circle spans y = 2.4 to 6.4 and so clears the
      // notch of the heart, at y = 10.3.
      draw: (paint) => (
        <>
          <Path
            d={HEART}
            fill={paint("bg")}
            stroke={paint("stroke")}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
          <Path
            d="M10.2 16.8c1.4 2.9 3.4 4.3 5.8 4.3s4.4-1.4 5.8-4.3"
            stroke="#FFFFFF"
            strokeWidth={1.9}
            strokeLinecap="round"
          />
          <Path
            d="M12.2 13.2c1 1.7 2.2 2.5 3.8 2.5s2.8-.8 3.8-2.5"
            stroke="#FFD0E6"
            strokeWidth={1.5}
            strokeLinecap="round"
          />
          <Circle cx={16} cy={4.4} r={2} fill="#FFCF3D" />
        </>
      ),
    },
  ],
  [
    "pothika",
    {
      gradients: {
        bg: { from: [16, 28], to: [16, 8], colors: ["#17357F", "#3B7BEA"], opacity: 0.94 },
        stroke: { from: [3, 9], to: [29, 27], colors: ["#B5D5FF", "#7FB2FF"] },
      },
      // The two halves are closed outlines within one path, so a single fill and stroke serve
      // both. They share the edge at x = 16 from y = 12.2 to 28.2, and the line drawn next covers
      // that doubled stroke. The drop above ends at y = 11.8, just over the dip between the
      // halves.
      draw: (paint) => (
        <>
          <Path
            d="M16 12.2C12.4 9.6 7.8 8.8 3 9.6v16c4.8-.8 9.4 0 13 2.6zM16 12.2c3.6-2.6 8.2-3.4 13-2.6v16c-4.8-.8-9.4 0-13 2.6z"
            fill={paint("bg")}
            stroke={paint("stroke")}
            strokeWidth={1.4}
            strokeLinejoin="round"
          />
          <Path d="M16 12.6v15" stroke="#8DBBFF" strokeWidth={1.4} strokeLinecap="round" />
          <Path
            d="M6 13.4c2.5-.2 4.8.2 7 1.2M6 17.2c2.5-.2 4.8.2 7 1.2M6 21c2.5-.2 4.8.2 7 1.2M26 13.4c-2.5-.2-4.8.2-7 1.2M26 17.2c-2.5-.2-4.8.2-7 1.2M26 21c-2.5-.2-4.8.2-7 1.2"
            stroke="#D6E7FF"
            strokeWidth={1.3}
            strokeLinecap="round"
          />
          <Path
            d="M16 11.8c-1-1.4-3.6-3-3.6-5.8a3.6 3.6 0 0 1 7.2 0c0 2.8-2.6 4.4-3.6 5.8z"
            stroke="#F2B632"
            strokeWidth={1.4}
            strokeLinejoin="round"
          />
          <Circle cx={16} cy={6} r={1.3} fill="#F08C1A" />
        </>
      ),
    },
  ],
  [
    "astro",
    {
      gradients: {
        bg: { from: [7, 9], to: [21, 28], colors: ["#5B34B8", "#2A1466"], opacity: 0.94 },
        stroke: { from: [4, 8], to: [24, 28], colors: ["#DCC8FF", "#9F7BEB"] },
      },
      // The spokes reach 9.8 from the centre (14, 18.4), which is the inner edge of the rim:
      // radius 10.6 less half its stroke of 1.6. A change to either number calls for new spoke
      // ends. The yellow disc follows the spokes in order to cover their crossing.
      draw: (paint) => (
        <>
          <Circle cx={14} cy={18.4} r={10.6} fill={paint("bg")} stroke={paint("stroke")} strokeWidth={1.6} />
          <Path
            d="M14 8.6v19.6M4.2 18.4h19.6M7.1 11.5l13.8 13.8M20.9 11.5L7.1 25.3"
            stroke="#D8C8FF"
            strokeWidth={0.8}
            strokeOpacity={0.75}
          />
          <Circle cx={14} cy={18.4} r={3} fill="#FFD447" />
          <Path d="M25.3 1.6a4.9 4.9 0 1 0 4.6 6.4 4.6 4.6 0 0 1-4.6-6.4z" fill="#F3B431" />
          <Path
            d="M5 1.8c.4 2.2 1.2 3 3.4 3.4C6.2 5.6 5.4 6.4 5 8.6 4.6 6.4 3.8 5.6 1.6 5.2 3.8 4.8 4.6 4 5 1.8z"
            fill="#FF7AC0"
          />
          <Circle cx={28.4} cy={17.6} r={1.4} fill="#7CC7FF" />
        </>
      ),
    },
  ],
  [
    "library",
    {
      gradients: {
        bg: { from: [8, 28], to: [24, 3], colors: ["#8A4B14", "#EF9D27"], opacity: 0.94 },
        stroke: { from: [16, 3], to: [16, 29], colors: ["#FFDF7E", "#F2B233"] },
      },
      // The pair of rounded outlines spans x = 8.6 to 23.4 and y = 11 to 16.2, so its middle is
      // (16, 13.6), the very point that the group turns about. Move the outlines without that
      // point and the turn will also shift them. An `rx` of 2.6, half the height, makes the ends
      // fully round.
      draw: (paint) => (
        <>
          <Path
            d="M9.4 2.8h13.2a3 3 0 0 1 3 3v22.6a.6.6 0 0 1-1 .5L16 23.4l-8.6 5.5a.6.6 0 0 1-1-.5V5.8a3 3 0 0 1 3-3z"
            fill={paint("bg")}
            stroke={paint("stroke")}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
          <G transform="rotate(-28 16 13.6)">
            <Rect x={8.6} y={11} width={8.8} height={5.2} rx={2.6} stroke="#FFF2B8" strokeWidth={1.7} />
            <Rect x={14.6} y={11} width={8.8} height={5.2} rx={2.6} stroke="#FFF2B8" strokeWidth={1.7} />
          </G>
          <Circle cx={22} cy={6.2} r={1.2} fill="#FFF8E1" />
        </>
      ),
    },
  ],
  [
    "chat",
    {
      gradients: {
        bg: { from: [3, 4], to: [22, 22], colors: ["#17857F", "#0B4F55"], opacity: 0.94 },
        bg2: { from: [16, 14], to: [29, 28], colors: ["#1597AE", "#0B5A75"], opacity: 0.94 },
        stroke: { from: [3, 4], to: [29, 28], colors: ["#5EE6CF", "#5FD3F2"] },
      },
      // The second bubble must follow the first, as it overlaps the lower right corner from x = 14
      // and y = 14.4. The text lines, at y = 8.4 and 11.8, stay above that overlap. Both outlines
      // use one "stroke" gradient laid across the whole picture, so its colour runs on from one
      // bubble to the other.
      draw: (paint) => (
        <>
          <Path
            d="M6.8 3.4h13.4A4.2 4.2 0 0 1 24.4 7.6v6.8a4.2 4.2 0 0 1-4.2 4.2h-8.4l-4.4 4a.7.7 0 0 1-1.2-.5v-3.6a4.2 4.2 0 0 1-3.6-4.1V7.6a4.2 4.2 0 0 1 4.2-4.2z"
            fill={paint("bg")}
            stroke={paint("stroke")}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
          <Path
            d="M17.6 14.4h8.2a3.6 3.6 0 0 1 3.6 3.6v3.8a3.6 3.6 0 0 1-3.6 3.6h-.4v2.8a.6.6 0 0 1-1 .4l-3.4-3.2h-3.4a3.6 3.6 0 0 1-3.6-3.6V18a3.6 3.6 0 0 1 3.6-3.6z"
            fill={paint("bg2")}
            stroke={paint("stroke")}
            strokeWidth={1.5}
            strokeLinejoin="round"
          />
          <Path d="M7 8.4h12.6M7 11.8h6.4" stroke="#C4FBF0" strokeWidth={1.7} strokeLinecap="round" />
        </>
      ),
    },
  ],
  [
    "contacts",
    {
      gradients: {
        bg: { from: [4, 6], to: [28, 27], colors: ["#1FA79B", "#0C5F62"], opacity: 0.94 },
        stroke: { from: [4, 6], to: [28, 27], colors: ["#9FF2E4", "#4FCFC2"] },
      },
      // Each head shares its centre with the arc below: x = 11 for the arc from 5.8 to 16.2, and
      // 22.2 for the one from 18.8 to 25.6. To move a figure, change `cx` and the arc's `M` alike;
      // the rest of the arc is relative.
      draw: (paint) => (
        <>
          <Rect
            x={2.4}
            y={5.4}
            width={27.2}
            height={21.2}
            rx={4.6}
            fill={paint("bg")}
            stroke={paint("stroke")}
            strokeWidth={1.5}
          />
          <Circle cx={11} cy={12.8} r={3} fill="#EFFFFC" />
          <Path
            d="M5.8 21.8c.5-3 2.5-4.6 5.2-4.6s4.7 1.6 5.2 4.6"
            stroke="#EFFFFC"
            strokeWidth={2.1}
            strokeLinecap="round"
          />
          <Circle cx={22.2} cy={14.2} r={2.2} fill="#A9F0E6" />
          <Path
            d="M18.8 21.4c.4-2.2 1.6-3.3 3.4-3.3s3 1.1 3.4 3.3"
            stroke="#A9F0E6"
            strokeWidth={1.8}
            strokeLinecap="round"
          />
          <Line
            x1={16}
            y1={13.4}
            x2={18}
            y2={13.4}
            stroke="#CDF7F0"
            strokeWidth={1.4}
            strokeLinecap="round"
          />
        </>
      ),
    },
  ],
  [
    "market",
    {
      gradients: {
        awning: { from: [16, 11], to: [16, 3], colors: ["#D9600B", "#FF9C45"], opacity: 0.96 },
        basket: { from: [16, 29], to: [16, 13], colors: ["#7C4312", "#E08D1C"], opacity: 0.94 },
        stroke: { from: [16, 4], to: [16, 29], colors: ["#FFE38A", "#F6C445"] },
      },
      // "awning" spans just the height of the upper shape, y = 3 to 11, and "basket" that of the
      // lower one. "stroke" runs over both, so the outline of the upper shape is paler than that
      // of the lower.
      draw: (paint) => (
        <>
          <Path
            d="M6.8 3h18.4a1.5 1.5 0 0 1 1.4.9l2.7 5.4a1.2 1.2 0 0 1-1.1 1.7H3.8a1.2 1.2 0 0 1-1.1-1.7l2.7-5.4A1.5 1.5 0 0 1 6.8 3z"
            fill={paint("awning")}
            stroke={paint("stroke")}
            strokeWidth={1.4}
            strokeLinejoin="round"
          />
          <Path
            d="M12.6 4.8l-1 4.4M19.4 4.8l1 4.4"
            stroke="#FFF1C4"
            strokeWidth={1.5}
            strokeLinecap="round"
          />
          <Path
            d="M6 14.2h20a1.1 1.1 0 0 1 1.1 1.4l-3.3 11.6a2.6 2.6 0 0 1-2.5 1.9H10.7a2.6 2.6 0 0 1-2.5-1.9L4.9 15.6A1.1 1.1 0 0 1 6 14.2z"
            fill={paint("basket")}
            stroke={paint("stroke")}
            strokeWidth={1.4}
            strokeLinejoin="round"
          />
          <Path
            d="M11.8 17l1.2 9.2M20.2 17L19 26.2M8.2 21.4h15.6"
            stroke="#FFEDB8"
            strokeWidth={1.3}
            strokeLinecap="round"
          />
        </>
      ),
    },
  ],
  [
    "notices",
    {
      gradients: {
        board: { from: [4, 5], to: [28, 28], colors: ["#312E81", "#4F5BD5"] },
        frame: { from: [4, 5], to: [28, 28], colors: ["#B4BCFF", "#8490F5"] },
        "paper-l": { from: [6, 10], to: [15, 23], colors: ["#FFF6BF", "#FBE38A"] },
        "paper-r": { from: [18, 10], to: [26, 23], colors: ["#FFFBEF", "#F7E8C8"] },
      },
      // Each sheet turns about its own middle: the left one starts at (6.2, 10) and measures 9.2 ×
      // 13.2, which gives (10.8, 16.6). Its lines and its gradient turn with it, being inside the
      // group. The pin stays outside, unturned, and comes last so as to lie over the sheet's top
      // edge.
      draw: (paint) => (
        <>
          <Rect
            x={2.4}
            y={4.2}
            width={27.2}
            height={23.6}
            rx={4}
            fill={paint("board")}
            stroke={paint("frame")}
            strokeWidth={1.7}
          />
          <G transform="rotate(-6 10.8 16.6)">
            <Rect x={6.2} y={10} width={9.2} height={13.2} rx={1.2} fill={paint("paper-l")} />
            <Path
              d="M8.2 14.6h5.2M8.2 17.2h5.2M8.2 19.8h3"
              stroke="#8A5A2B"
              strokeWidth={1.2}
              strokeLinecap="round"
            />
          </G>
          <G transform="rotate(5 21.6 16.4)">
            <Rect x={17.4} y={10.6} width={8.4} height={11.6} rx={1.2} fill={paint("paper-r")} />
            <Path
              d="M19.3 13.9h4.6M19.3 16.4h4.6M19.3 18.9h2.6"
              stroke="#8A5A2B"
              strokeWidth={1.2}
              strokeLinecap="round"
            />
          </G>
          <Circle cx={10.2} cy={9.6} r={2.2} fill="#FFC933" stroke="#8A5214" strokeWidth={0.9} />
          <Circle cx={9.6} cy={8.9} r={0.7} fill="#FFF6D6" />
        </>
      ),
    },
  ],
  [
    "work",
    {
      gradients: {
        board: { from: [4, 5], to: [28, 27], colors: ["#E4FBFC", "#C2F2E2"] },
        frame: { from: [4, 5], to: [28, 27], colors: ["#25B3AC", "#0E7F7F"] },
        card: { from: [4, 7], to: [20, 25], colors: ["#2FC2B7", "#12918E"] },
        done: { from: [21, 7], to: [27, 14], colors: ["#B9F28B", "#7DDB72"] },
      },
      // Cards in a column are 5.8 apart: 4.2 of height and a gap of 1.6. One "card" gradient
      // covers all five, so they darken towards the lower right instead of each repeating the same
      // shades. The round caps add 0.9 to each dash of the dividers, leaving 0.7 of the 1.6 gap
      // visible.
      draw: (paint) => (
        <>
          <Rect
            x={2.4}
            y={4}
            width={27.2}
            height={24}
            rx={4.2}
            fill={paint("board")}
            stroke={paint("frame")}
            strokeWidth={1.8}
          />
          <Path
            d="M11.7 7v18M20.3 7v18"
            stroke="#12918E"
            strokeOpacity={0.4}
            strokeWidth={0.9}
            strokeDasharray="1.8 1.6"
            strokeLinecap="round"
          />
          <Rect x={5} y={7.2} width={5} height={4.2} rx={1.2} fill={paint("card")} />
          <Rect x={5} y={13} width={5} height={4.2} rx={1.2} fill={paint("card")} />
          <Rect x={5} y={18.8} width={5} height={4.2} rx={1.2} fill={paint("card")} />
          <Rect x={13.5} y={7.2} width={5} height={4.2} rx={1.2} fill={paint("card")} />
          <Rect x={13.5} y={13} width={5} height={4.2} rx={1.2} fill={paint("card")} />
          <Rect x={21.6} y={7.2} width={5.8} height={5.8} rx={1.4} fill={paint("done")} />
          <Path
            d="M23 10.2l1.1 1.2 2-2.4"
            stroke="#14662F"
            strokeWidth={1.3}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </>
      ),
    },
  ],
  [
    "wellness",
    {
      gradients: {
        handle: { from: [20, 20], to: [29, 29], colors: ["#8DA53A", "#4E6420"] },
        lens: { from: [6, 5], to: [21, 22], colors: ["#FBFFE9", "#E6F8BE"] },
        rim: { from: [5, 4], to: [22, 23], colors: ["#BDE04A", "#6C8C22"] },
        leaf: { from: [19, 8], to: [8, 19], colors: ["#C4EC4B", "#3FA648"] },
      },
      // The handle has to come first. Its end lies about 11.6 from the lens's centre and the round
      // cap reaches 2.1 further in, past the rim's outer edge at 11.15; the opaque lens and rim
      // then hide that part.
      draw: (paint) => (
        <>
          <Path d="M21.6 21.6l6 6" stroke={paint("handle")} strokeWidth={4.2} strokeLinecap="round" />
          <Circle cx={13.4} cy={13.4} r={10} fill={paint("lens")} stroke={paint("rim")} strokeWidth={2.3} />
          <Path d="M9 18c-1.8-6 2-10 10-10.2C19.6 15.6 15.4 19.8 9 18z" fill={paint("leaf")} />
          <Path
            d="M7.8 19.6c2.2-3.4 4.6-5.8 8-8.2"
            stroke="#4A5D14"
            strokeWidth={1.3}
            strokeLinecap="round"
          />
          <Path d="M6 12.2a7.6 7.6 0 0 1 4.4-5.8" stroke="#FFFFFF" strokeWidth={1.6} strokeLinecap="round" />
        </>
      ),
    },
  ],
  [
    "travel",
    {
      gradients: {
        pin: { from: [10, 3], to: [22, 26], colors: ["#5CC4FA", "#1565B8"] },
        edge: { from: [10, 3], to: [22, 26], colors: ["#3B97E3", "#0F417F"] },
      },
      // The translucent ellipse is drawn first and covers y = 27.2 to 30.8, so the pin's tip, at
      // 28.4, stands on it. The small rectangle ends at y = 17.8, level with the base line of the
      // white outline around it.
      draw: (paint) => (
        <>
          <Ellipse cx={16} cy={29} rx={6.4} ry={1.8} fill="#5CC4FA" fillOpacity={0.35} />
          <Path
            d="M16 28.4C9.4 22.4 5.6 17.6 5.6 12.4a10.4 10.4 0 0 1 20.8 0c0 5.2-3.8 10-10.4 16z"
            fill={paint("pin")}
            stroke={paint("edge")}
            strokeWidth={1.4}
            strokeLinejoin="round"
          />
          <Path
            d="M10 12.6l6-5.2 6 5.2M11.8 11.4v6.4h8.4v-6.4"
            stroke="#FFFFFF"
            strokeWidth={1.8}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
          <Rect x={14.9} y={13.8} width={2.2} height={4} rx={0.5} fill="#FFFFFF" />
        </>
      ),
    },
  ],
]);

/**
 * Matches the kind exactly, letter case included, and never returns undefined: "music" gives its
 * own emblem, while "Music" or an empty string gives `LOTUS`.
 */
export function serviceArt(kind: string): Art {
  return SERVICE_ART.get(kind) ?? LOTUS;
}
