/** A browser reads a long text sooner from all of its bytes at once than piece by piece as they come. */
export function replyText(request: XMLHttpRequest): () => string {
  request.responseType = "arraybuffer";
  return () => new TextDecoder().decode(request.response);
}
