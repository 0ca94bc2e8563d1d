/*
 * Serves stored files by key, leaving the response to `files.serve`.
 */
import type { Portal } from "../portal";

export function filesArea({ routes, files }: Portal): void {
  routes.page("GET /files/{key}", (exchange) => files.serve(exchange));
}
