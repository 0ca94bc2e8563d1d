import type { GroupCall } from "../group-call-records";
import type { GroupCallCore } from "./group-call-core";

/** The calls that run in the member's conversations, whether the member is in them or not. */
export type LiveCalls = {
  note(call: GroupCall): void;
  /** Asks the server for that conversation's call. */
  watch(conversationId: string): Promise<void>;
  /** Asks anew for all that the event stream may have missed. */
  refresh(): void;
  forget(): void;
};

export function createLiveCalls(core: GroupCallCore): LiveCalls {
  /** The latest news of each conversation. An answer that was asked for before it is older. */
  const news = new Map<string, object>();

  function show(conversationId: string, call: GroupCall | null): void {
    const { [conversationId]: held, ...others } = core.view.get().liveCalls;
    const live = call?.status === "live" ? call : null;
    if (!held && !live) return;
    core.change({ liveCalls: live ? { ...others, [conversationId]: live } : others });
  }

  async function watch(conversationId: string): Promise<void> {
    const member = core.member();
    if (!member) return;
    const question = {};
    news.set(conversationId, question);
    const reply = await member.server.active(conversationId).catch(() => null);
    if (reply && news.get(conversationId) === question) show(conversationId, reply.call);
  }

  return {
    note(call) {
      news.set(call.conversationId, call);
      show(call.conversationId, call);
    },
    watch,
    refresh() {
      for (const conversationId of news.keys()) void watch(conversationId);
    },
    forget() {
      news.clear();
      core.change({ liveCalls: {} });
    },
  };
}
