import { formatVideoDiagnostics } from "../video-diagnostics";
import type { GroupCallCore } from "./group-call-core";

import { during } from "@/calls/engine/engine-core";

const ERROR_SHOWN_MS = 5000;

/** Why the member is in no call is told for a while where no screen of that call is open. */
export function clearUnseenError(core: GroupCallCore): void {
  during(
    core,
    () => {
      const { state, screenVisible } = core.view.get();
      return state.phase === "ended" && !screenVisible ? state.error : null;
    },
    () => {
      const timer = setTimeout(() => core.dispatch({ type: "reset" }), ERROR_SHOWN_MS);
      return () => clearTimeout(timer);
    },
  );
}

/** For whoever looks into a call without a picture. */
export async function describeVideo(core: GroupCallCore): Promise<string> {
  const { localScreenStream, localVideoStream, sendingVideo } = core.view.get();
  const peers = [...(core.stay()?.peers.values() ?? [])];
  const links = await Promise.all(peers.map(({ link }) => link.videoDiagnostics()));
  const own = localScreenStream
    ? "Свой экран: показываем"
    : localVideoStream
      ? `Своя камера: снимает (${sendingVideo ? "отдаём" : "не отдаём"})`
      : "Своя камера: выключена";
  return `${own}\n\n${formatVideoDiagnostics(links)}`;
}
