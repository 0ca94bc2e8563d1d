import { sendHttp, type HttpOperation, type HttpRequest } from "@/shell/api/http";
import { pathSegment } from "@/shell/path-segment";
import { tokenAuthority, type TokenAuthority } from "@/shell/session/token-authority";
import { appVariant } from "@/shell/variant/app-variant";
import { joinUrl } from "@/shell/url";

type Options = {
  fetchImpl?: HttpOperation;
  tokenAuthority?: Pick<TokenAuthority, "getAccessToken" | "rereadAccessToken" | "refresh">;
};
type CallAction = "decline" | "end";

function callRequest(action: CallAction, token: string, reason: string): HttpRequest {
  const headers = { Authorization: `Bearer ${token}` };
  if (action === "decline") return { method: "POST", headers, credentials: "omit" };
  return {
    method: "POST",
    headers: { ...headers, "Content-Type": "application/json" },
    body: JSON.stringify({ reason }),
    credentials: "omit",
  };
}

/**
 * Tells the server what the member did in the system's call interface. Runs without any screen, hence apart
 * from the session's API client. Gives whether the server accepted it; never fails.
 */
export function createBackgroundCallAction({
  fetchImpl = sendHttp,
  tokenAuthority: tokens = tokenAuthority,
}: Options = {}) {
  /** The token to try after a refused one: one that the app stored meanwhile, else a refreshed one. */
  async function nextToken(refused: string): Promise<string | null> {
    const stored = await tokens.rereadAccessToken();
    if (stored && stored !== refused) return stored;
    const refresh = await tokens.refresh();
    return refresh.kind === "refreshed" ? refresh.accessToken : null;
  }

  return async (callId: string, action: CallAction, reason = "hangup"): Promise<boolean> => {
    try {
      const url = joinUrl(appVariant().apiOrigin, `/chat/calls/${pathSegment(callId)}/${action}`);
      const send = async (token: string) => (await fetchImpl(url, callRequest(action, token, reason))).status;

      const token = await tokens.getAccessToken();
      if (!token) return false;
      let status = await send(token);
      if (status === 401) {
        const renewed = await nextToken(token);
        if (!renewed) return false;
        status = await send(renewed);
      }
      return status >= 200 && status < 300;
    } catch {
      return false;
    }
  };
}

const backgroundCallAction = createBackgroundCallAction();

export function declineCallInBackground(callId: string): Promise<boolean> {
  return backgroundCallAction(callId, "decline");
}

export function hangupCallInBackground(callId: string): Promise<boolean> {
  return backgroundCallAction(callId, "end", "hangup");
}
