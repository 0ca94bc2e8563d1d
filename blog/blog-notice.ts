/**
 * What the composer has to say on the screen of the post that it published. It never travels in the address: any
 * link could then speak in the app's voice.
 */
const notices = new Map<string, string>();

export function leaveBlogNotice(postId: string, notice: string): void {
  notices.set(postId, notice);
}

export function blogNoticeFor(postId: string): string | null {
  return notices.get(postId) ?? null;
}

/** Once it is shown: the next visit to the post has nothing to do with it. */
export function forgetBlogNotice(postId: string): void {
  notices.delete(postId);
}
