/**
 * An id as one segment of a request path. Ids also arrive from links and pushes, and "", "." or ".." would
 * address another resource than the caller means.
 */
export function pathSegment(id: string): string {
  if (id === "" || id === "." || id === "..") throw new Error(`Недопустимый идентификатор: "${id}"`);
  return encodeURIComponent(id);
}
