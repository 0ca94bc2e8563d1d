export type IncomingCallPush = {
  type: "call.incoming";
  callId: string;
  conversationId: string;
  kind: "audio" | "video";
  callerName: string;
  callerAvatarUrl: string | null;
  expiresAt: string;
};
export type EndedCallPush = { type: "call.ended"; callId: string; reason: string };
export type CallPush = IncomingCallPush | EndedCallPush;

/** The call that a push message tells of; null for any other message and for an incomplete one. */
export function parseCallPush(data: unknown): CallPush | null {
  if (typeof data !== "object" || data === null) return null;
  const fields = new Map<string, unknown>(Object.entries(data));
  const text = (name: string) => {
    const value = fields.get(name);
    return typeof value === "string" && value !== "" ? value : null;
  };

  const type = text("type");
  const callId = text("callId");
  if (callId === null) return null;
  if (type === "call.ended") {
    const reason = text("reason");
    return reason === null ? null : { type, callId, reason };
  }
  if (type !== "call.incoming") return null;
  const conversationId = text("conversationId");
  const kind = text("kind");
  const callerName = text("callerName");
  const expiresAt = text("expiresAt");
  if (conversationId === null || callerName === null || expiresAt === null) return null;
  if (kind !== "audio" && kind !== "video") return null;
  return {
    type,
    callId,
    conversationId,
    kind,
    callerName,
    callerAvatarUrl: text("callerAvatarUrl"),
    expiresAt,
  };
}

/** A time that can't be read counts as past: better one call missed than one that rings for nobody. */
export function isIncomingCallExpired(push: IncomingCallPush, now: number): boolean {
  const expiresAt = Date.parse(push.expiresAt);
  return Number.isNaN(expiresAt) || now >= expiresAt;
}
