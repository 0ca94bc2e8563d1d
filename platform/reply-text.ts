/** Told before a request is sent, it gives the way to read the text of the reply. */
export function replyText(request: XMLHttpRequest): () => string {
  return () => request.responseText;
}
