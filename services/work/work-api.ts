import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { count, flag, id, maybe, rows, shownRows, text, textOr } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";

const spaceSummarySchema = v.object({
  id,
  name: textOr("Рабочая среда"),
  boardCount: count,
  openTaskCount: count,
});

const boardSummarySchema = v.object({ id, name: textOr("Доска"), taskCount: count });

const spaceSchema = v.object({
  name: textOr("Рабочая среда"),
  description: text,
  boards: shownRows(boardSummarySchema),
});

const cardSchema = v.object({ id, key: text, title: textOr("Задача") });

const columnSchema = v.object({ id, name: text, tasks: shownRows(cardSchema) });

const boardSchema = v.object({
  name: textOr("Доска"),
  /** The member's own on this board, in the server's words. */
  role: text,
  columns: shownRows(columnSchema),
});

const checklistItemSchema = v.object({ id, text, done: flag });

const commentSchema = v.object({ id, body: text, author: maybe(v.object({ name: id })) });

const taskSchema = v.object({
  key: textOr("Задача"),
  title: text,
  description: text,
  checklist: v.fallback(rows(checklistItemSchema), []),
  comments: v.fallback(rows(commentSchema), []),
});

const invitationSchema = v.object({ spaceName: textOr("Рабочая среда"), alreadyMember: flag });

export type WorkSpaceSummary = v.InferOutput<typeof spaceSummarySchema>;
export type WorkSpace = v.InferOutput<typeof spaceSchema>;
export type WorkBoardSummary = v.InferOutput<typeof boardSummarySchema>;
export type WorkBoard = v.InferOutput<typeof boardSchema>;
export type WorkColumn = v.InferOutput<typeof columnSchema>;
export type WorkCard = v.InferOutput<typeof cardSchema>;
export type WorkTask = v.InferOutput<typeof taskSchema>;
export type WorkChecklistItem = v.InferOutput<typeof checklistItemSchema>;
export type WorkComment = v.InferOutput<typeof commentSchema>;

export type WorkInvitation = v.InferOutput<typeof invitationSchema>;

/** Lists keep the server's order. */
export type WorkApi = {
  spaces(signal?: AbortSignal): Promise<WorkSpaceSummary[]>;
  space(spaceId: string, signal?: AbortSignal): Promise<WorkSpace>;
  board(boardId: string, signal?: AbortSignal): Promise<WorkBoard>;
  task(taskId: string, signal?: AbortSignal): Promise<WorkTask>;
  invitation(token: string, signal?: AbortSignal): Promise<WorkInvitation>;
  join(token: string): Promise<unknown>;
};

export function createWorkApi(api: ApiClient): WorkApi {
  // An id from a link that can be no path fails like a request.
  return {
    spaces: (signal) => api.request("/work/spaces", { signal, reply: shownRows(spaceSummarySchema) }),
    space: async (spaceId, signal) =>
      api.request(`/work/spaces/${pathSegment(spaceId)}`, { signal, reply: spaceSchema }),
    board: async (boardId, signal) =>
      api.request(`/work/boards/${pathSegment(boardId)}`, { signal, reply: boardSchema }),
    task: async (taskId, signal) =>
      api.request(`/work/tasks/${pathSegment(taskId)}`, { signal, reply: taskSchema }),
    invitation: async (token, signal) =>
      api.request(`/work/join/${pathSegment(token)}`, { signal, reply: invitationSchema }),
    join: async (token) => api.request(`/work/join/${pathSegment(token)}`, { method: "POST" }),
  };
}
