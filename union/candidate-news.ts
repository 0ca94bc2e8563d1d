import type { RecommendationItem, RequestAnswer, UnionDecision } from "./records";

import { addListener } from "@/shell/listeners";

/** The feed lets go of whoever has their answer, and the lists of requests show it. */
type AnsweredNews = { kind: "answered"; requestId: string; answer: RequestAnswer };

/** What has become of somebody, for the screens beneath that hold them still. */
export type CandidateNews = { userId: string } & (
  | { /** Archived, or out of reach: the feed lets go of them. */ kind: "removed" }
  | AnsweredNews
  | { /** The lists of requests let go of them as well. */ kind: "blocked" }
  | { /** Null when it was taken back, or never saved. */ kind: "decided"; decision: UnionDecision | null }
  | { /** From their own card. */ kind: "requested" }
);

type Listener = (news: CandidateNews) => void;

const listeners = new Set<Listener>();
let left = 0;

export function tellOfCandidate(news: CandidateNews): void {
  if (news.kind !== "decided") left += 1;
  for (const listener of [...listeners]) listener(news);
}

export function onCandidateNews(listener: Listener): () => void {
  return addListener(listeners, listener);
}

/** By so many the portal's list of candidates got shorter, those not counted who were decided on in the deck. */
export function leftSoFar(): number {
  return left;
}

/** The feed's candidates after it. Whoever is let back in comes with the next answer. */
export function afterNews(
  items: readonly RecommendationItem[],
  news: CandidateNews,
): readonly RecommendationItem[] {
  const { userId, kind } = news;
  if (kind !== "requested" && kind !== "decided") return items.filter(({ user }) => user.id !== userId);
  const myDecision = kind === "requested" ? "like" : news.decision;
  return items.map((item) => (item.user.id === userId ? { ...item, myDecision } : item));
}

/** An answer tells of them as they were when it was asked for, without the news of `before` and since. */
export async function withNewsMeanwhile<Answer extends { items: readonly RecommendationItem[] }>(
  load: Promise<Answer>,
  before: readonly CandidateNews[],
): Promise<Answer> {
  const news = [...before];
  const stop = onCandidateNews((one) => news.push(one));
  try {
    const answer = await load;
    return { ...answer, items: news.reduce(afterNews, answer.items) };
  } finally {
    stop();
  }
}
