import { EMPTY_SPEAKING_STATE, nextSpeakingState, speakingIds } from "../speaking";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

import { during } from "@/calls/engine/engine-core";

const SAMPLE_EVERY_MS = 400;

/** Finds out who speaks. Nothing is drawn for a sample that changes nothing. */
export function markSpeaking(core: GroupCallCore): void {
  async function levelsIn({ peers, member }: GroupCallStay): Promise<Record<string, number>> {
    const links = [...peers].map(([userId, { link }]) => ({ userId, link }));
    const levels = await Promise.all(
      links.map(async ({ userId, link }) => [userId, await link.audioLevel()] as const),
    );
    const own = await links[0]?.link.ownAudioLevel();
    return { ...Object.fromEntries(levels), ...(own !== undefined && { [member.selfId]: own }) };
  }

  function mutedIn({ member }: GroupCallStay): Set<string> {
    const { call, muted } = core.view.get().state;
    const ids = (call?.participants ?? []).filter((each) => each.muted).map(({ user }) => user.id);
    return new Set(muted ? [...ids, member.selfId] : ids);
  }

  during(
    core,
    () => (core.view.get().state.phase === "active" ? core.stay() : null),
    (stay) => {
      let voices = EMPTY_SPEAKING_STATE;
      let isSampling = false;
      const timer = setInterval(async () => {
        // A slow phone shall not be asked faster than it answers.
        if (isSampling) return;
        isSampling = true;
        const levels = await levelsIn(stay);
        isSampling = false;
        if (stay.isOver) return;
        voices = nextSpeakingState(voices, levels, performance.now(), mutedIn(stay));
        core.dispatch({ type: "speaking", userIds: speakingIds(voices) });
      }, SAMPLE_EVERY_MS);
      return () => clearInterval(timer);
    },
  );
}
