import { isOneOf } from "./option-list";

/** The services whose materials pass moderation. */
export const SUBMISSION_SERVICES = ["blog", "library", "music", "motivation", "notices", "pothika"] as const;
export type SubmissionService = (typeof SUBMISSION_SERVICES)[number];

export const MODERATION_SUBMISSION_REQUESTED = "moderation.submission.requested";
export const MODERATION_SUBMISSION_DECIDED = "moderation.submission.decided";

export interface Submission {
  service: string;
  materialId: string;
  revision: string | number;
}

const REVIEW_PATHS: Record<SubmissionService, (id: string, revision: string) => string> = {
  blog: (id, revision) => `/blog/review?post=${id}&revision=${revision}`,
  library: (id, revision) => `/admin/library/submissions/${id}?revision=${revision}`,
  notices: (id, revision) => `/admin/notices/submissions/${id}?revision=${revision}`,
  music: (id, revision) => `/admin/music?review=${id}&revision=${revision}`,
  motivation: (id, revision) => `/admin/motivation/queue?review=${id}&revision=${revision}`,
  pothika: (id, revision) => `/admin/pothika/submissions/${id}?revision=${revision}`,
};

/** As ids they would lead to another page. */
const NO_PATH_SEGMENTS = ["", ".", ".."];

/** Where a moderator reviews a submission on the web portal. */
export function submissionReviewUrl(submission: Submission): string | undefined {
  const { service, materialId, revision } = submission;
  if (!isOneOf(SUBMISSION_SERVICES, service) || NO_PATH_SEGMENTS.includes(materialId)) return undefined;
  return REVIEW_PATHS[service](encodePart(materialId), encodePart(String(revision)));
}

function encodePart(value: string): string {
  // Half a surrogate pair can't be encoded and would throw.
  return encodeURIComponent(value.replace(/[\uD800-\uDFFF]/gu, "\uFFFD"));
}
