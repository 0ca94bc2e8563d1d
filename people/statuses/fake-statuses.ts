import type { ChatStatus, StatusApi, StatusAuthor, StatusMedia } from "./statuses-api";

/** For tests: statuses as the server sends them. */

export function statusOf(id: string, fields: Partial<ChatStatus> = {}): ChatStatus {
  return {
    id,
    text: "Доброе утро",
    media: null,
    createdAt: "2026-01-01T10:00:00.000Z",
    viewed: false,
    viewCount: 0,
    ...fields,
  };
}

export const PHOTO: StatusMedia = { kind: "photo", url: "https://portal.test/photo.jpg", durationSec: null };
export const CLIP: StatusMedia = { kind: "video", url: "https://portal.test/clip.mp4", durationSec: 4 };

export function authorOf(userId: string, ...statuses: ChatStatus[]): StatusAuthor {
  return {
    user: { id: userId, name: userId, avatarUrl: null },
    statuses,
    unseen: statuses.filter(({ viewed }) => !viewed).length,
  };
}

export function fakeStatusApi(): jest.Mocked<StatusApi> {
  return {
    feed: jest.fn().mockResolvedValue({ mine: null, others: [] }),
    rings: jest.fn().mockResolvedValue(new Map()),
    ofUser: jest.fn().mockResolvedValue(null),
    create: jest.fn().mockResolvedValue(undefined),
    view: jest.fn().mockResolvedValue(undefined),
    remove: jest.fn().mockResolvedValue(undefined),
  };
}
