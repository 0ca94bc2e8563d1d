import { useState } from "react";

import { createUnionApi, type UnionApi } from "./union-api";

import { useSession } from "@/shell/session/session-context";

/** The session keeps one client for as long as the app runs, and so does each screen. */
export function useUnionApi(): UnionApi {
  const { api } = useSession();
  const [unionApi] = useState(() => createUnionApi(api));
  return unionApi;
}
