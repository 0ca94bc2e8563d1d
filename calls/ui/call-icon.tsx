import { LineIcon } from "@/shell/ui/line-icon";

const MONITOR =
  "M4.5 4.5h15a2 2 0 0 1 2 2v8a2 2 0 0 1-2 2h-15a2 2 0 0 1-2-2v-8a2 2 0 0 1 2-2zM12 16.5v3M8 19.5h8";

const DRAWINGS = {
  microphone:
    "M12 3.5a3 3 0 0 1 3 3v5a3 3 0 0 1-6 0v-5a3 3 0 0 1 3-3zM5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3M8.5 21h7",
  camera:
    "M4.5 6.5h9a2 2 0 0 1 2 2v7a2 2 0 0 1-2 2h-9a2 2 0 0 1-2-2v-7a2 2 0 0 1 2-2zM15.5 10.6 21.5 7.2v9.6l-6-3.4",
  "switch-camera":
    "M4 7.5h3l1.7-2.7h6.6L17 7.5h3A1.7 1.7 0 0 1 21.7 9.2v8.6a1.7 1.7 0 0 1-1.7 1.7H4a1.7 1.7 0 0 1-1.7-1.7V9.2A1.7 1.7 0 0 1 4 7.5zM8.4 13a3.7 3.7 0 0 1 6.6-1.9M15.6 13.8a3.7 3.7 0 0 1-6.6 1.9M15.3 8.9v2.4h-2.4M8.7 17.9v-2.4h2.4",
  speaker: "M7.5 9.5v5H11l4.5 4v-13l-4.5 4z",
  "speaker-on": "M4 9.5v5h3.5l4.5 4v-13l-4.5 4zM15.2 9.2a4.2 4.2 0 0 1 0 5.6M18 6.6a8 8 0 0 1 0 10.8",
  screen: MONITOR,
  "stop-screen": `${MONITOR}M9.5 8l5 5M14.5 8l-5 5`,
  expand: "M4.5 9V4.5H9M15 4.5h4.5V9M19.5 15v4.5H15M9 19.5H4.5V15",
  collapse: "M9 4.5V9H4.5M19.5 9H15V4.5M15 19.5V15h4.5M4.5 15H9v4.5",
  link: "M10 13.6a4 4 0 0 0 6 .4l2.8-2.8a4 4 0 0 0-5.7-5.7l-1.6 1.6M14 10.4a4 4 0 0 0-6-.4l-2.8 2.8a4 4 0 0 0 5.7 5.7l1.6-1.6",
  "hang-up":
    "M2 14.6c-.9-1.2-.8-2.9.3-4 5.4-4.8 14-4.8 19.4 0 1.1 1.1 1.2 2.8.3 4l-1 1.3c-.4.5-1.1.7-1.7.5l-3.1-1.2c-.6-.2-1-.8-1-1.4v-2a12.5 12.5 0 0 0-6.4 0v2c0 .6-.4 1.2-1 1.4l-3.1 1.2c-.6.2-1.3 0-1.7-.5z",
};
const STROKE = "M3.5 3.5l17 17";

type Props = {
  name: keyof typeof DRAWINGS;
  color: string;
  size?: number;
  /** Crossed out: what it stands for is off. */
  off?: boolean;
};

/** What stands on the buttons of a call. */
export function CallIcon({ name, color, size = 22, off = false }: Props) {
  return <LineIcon path={DRAWINGS[name] + (off ? STROKE : "")} color={color} size={size} strokeWidth={1.9} />;
}
