import { LineIcon } from "@/shell/ui/line-icon";

const DRAWINGS: ReadonlyMap<string, string> = new Map([
  [
    "file",
    "M13.5 3.5H7a1.5 1.5 0 0 0-1.5 1.5v14A1.5 1.5 0 0 0 7 20.5h10a1.5 1.5 0 0 0 1.5-1.5V8.5zM13.5 3.5v5h5",
  ],
  ["image", "M4 5.5h16v13H4zM4 16l4.5-4.5 4 4 2.5-2.5 5 4.5M15.5 9.2v.1"],
  ["voice", "M12 3.5a3 3 0 0 1 3 3v5a3 3 0 0 1-6 0v-5a3 3 0 0 1 3-3zM5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3"],
  [
    "story",
    "M12 6.5C10 5 7 4.8 3.5 5.5v13c3.5-.7 6.5-.5 8.5 1 2-1.5 5-1.7 8.5-1v-13C17 4.8 14 5 12 6.5zM12 6.5v13",
  ],
  ["notice", "M4 10v4h3.5l8 4.5v-13L7.5 10zM19 9.5a4 4 0 0 1 0 5"],
  ["listing", "M4 4h7.5l8.5 8.5-7.5 7.5L4 11.5zM8.2 8.2v.1"],
  ["contact", "M15.5 8a3.5 3.5 0 1 1-7 0 3.5 3.5 0 0 1 7 0zM5 20c.6-3.7 3.3-5.5 7-5.5s6.4 1.8 7 5.5"],
  ["assistant", "M12 4l1.9 6.1L20 12l-6.1 1.9L12 20l-1.9-6.1L4 12l6.1-1.9z"],
  ["work", "M4.5 4.5h15v15h-15zM8.5 12.2l2.5 2.5 4.8-5"],
  ["vacancy", "M4 8h16v11.5H4zM9 8V4.5h6V8M4 13h16"],
  ["stay", "M4 11.5 12 4.5l8 7M6 10v9.5h12V10M10.5 19.5v-5h3v5"],
  [
    "call",
    "M8.3 4H5.5C4.7 4 4 4.7 4 5.5 4.3 13.6 10.4 19.7 18.5 20c.8 0 1.5-.7 1.5-1.5v-2.8l-4-1.7-1.7 2c-2.6-1.2-4.5-3.1-5.7-5.7l2-1.7z",
  ],
  ["moment", "M20 12a8 8 0 1 1-16 0 8 8 0 0 1 16 0zM12 7.5V12l3 2"],
]);

const PAPER_CLIP =
  "M19 11.5l-7.3 7.3a4.3 4.3 0 0 1-6.1-6.1l7.7-7.7a2.9 2.9 0 0 1 4.1 4.1l-7.5 7.5a1.4 1.4 0 0 1-2-2l6.8-6.8";

type Props = { kind: string; color: string; size?: number };

/** What was sent with a message. A kind that is still to come is something attached. */
export function AttachmentKindIcon({ kind, color, size = 20 }: Props) {
  return <LineIcon path={DRAWINGS.get(kind) ?? PAPER_CLIP} color={color} size={size} strokeWidth={1.8} />;
}
