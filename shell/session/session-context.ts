import { createContext, use } from "react";

import type { MemberReply, SessionUser } from "./session-user";
import type { RefreshResult } from "./token-authority";

import type { ApiClient } from "@/shell/api/api-client";

export type SessionStatus = "loading" | "guest" | "signed";
export type SignInProvider = "google" | "yandex";

export type SessionValue = {
  status: SessionStatus;
  /** May still be missing while signed: the record comes later, or not at all without a connection. */
  user: SessionUser | null;
  api: ApiClient;
  apiOrigin: string;
  cookieSession: boolean;
  loginError: string | null;
  getAccessToken: () => string | null;
  refreshAccessToken: () => Promise<RefreshResult>;
  signIn: (provider: SignInProvider) => Promise<void>;
  /** Finishes a web sign-in with the address the browser came back to. */
  completeSignIn: (redirect: string) => Promise<void>;
  signInDev: (email: string, password: string) => Promise<void>;
  signOut: () => Promise<void>;
  /** The hook runs before a sign-out, which waits for it a moment. The result removes it. */
  registerBeforeSignOut: (hook: () => unknown) => () => void;
  /** Changes with every sign-in and sign-out: what waits to be done is not done for another member. */
  signInMark: () => unknown;
  reloadUser: () => Promise<void>;
  /** Shows every screen what a change of the profile has answered. */
  takeUser: (member: MemberReply) => void;
  retryRestore: () => void;
};

export const SessionContext = createContext<SessionValue | null>(null);

export function useSession(): SessionValue {
  const session = use(SessionContext);
  if (!session) throw new Error("useSession вне SessionProvider");
  return session;
}
