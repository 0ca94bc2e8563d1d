import { LineIcon } from "@/shell/ui/line-icon";

const PLAY = "M8 5.4v13.2a.9.9 0 0 0 1.4.7l9.6-6.6a.9.9 0 0 0 0-1.4L9.4 4.7A.9.9 0 0 0 8 5.4z";
const PAUSE = "M7.5 5h2.6v14H7.5zM13.9 5h2.6v14h-2.6z";
const RETRY = "M19.5 12a7.5 7.5 0 1 1-2.2-5.3L19.5 9M19.5 4.2V9h-4.8";

type Props = { playing: boolean; error: boolean; color: string };

export function PlayPauseIcon({ playing, error, color }: Props) {
  if (error) return <LineIcon path={RETRY} color={color} size={18} strokeWidth={2.2} />;
  return <LineIcon path={playing ? PAUSE : PLAY} color={color} size={16} strokeWidth={1} filled />;
}
