/*
 * Sets the default columns, event names, currencies and limits for work spaces, boards, tasks,
 * time and money.
 */
import { MIB } from "./sizes";

// Spaces and boards

export const WORK_COLORS = ["magenta", "cyan", "gold", "violet", "blue"] as const;

export const WORK_SPACE_NAME_MAX = 60;
export const WORK_SPACE_DESCRIPTION_MAX = 500;
export const WORK_MAX_BOARDS_PER_SPACE = 20;
export const WORK_BOARD_NAME_MAX = 60;
export const WORK_MAX_COLUMNS_PER_BOARD = 12;
export const WORK_COLUMN_NAME_MAX = 40;
/**
 * The names are display texts; the `done` flag is what marks the finishing column, here the last
 * one.
 */
export const WORK_DEFAULT_COLUMNS = [
  { name: "Надо", done: false },
  { name: "В работе", done: false },
  { name: "Готово", done: true },
] as const;

// Tasks

export const WORK_TASK_TITLE_MAX = 200;
export const WORK_TASK_DESCRIPTION_MAX = 10_000;
export const WORK_COMMENT_MAX = 4000;
export const WORK_CHECKLIST_TEXT_MAX = 2000;
export const WORK_LABEL_NAME_MAX = 24;
/**
 * 20,971,520 bytes for one file; with 20 files, a task can reach 400 MiB.
 */
export const WORK_ATTACHMENT_MAX_BYTES = 20 * MIB;
export const WORK_MAX_ATTACHMENTS_PER_TASK = 20;

export const WORK_TASK_MARK_REFRESHED_EVENT = "work.task.mark-refreshed";
export const WORK_TASK_CLOSED_EVENT = "work.task.closed";
export const WORK_TASK_HANDLED_EVENT = "work.task.handled";

// Time and money

export const WORK_DEFAULT_TIMEZONE = "Europe/Moscow";
export const WORK_TIME_NOTE_MAX = 200;
/**
 * 1,440 minutes, the length of a whole day.
 */
export const WORK_TIME_ENTRY_MAX_MINUTES = 24 * 60;
export const WORK_OVERTIME_REASON_MAX = 300;
export const WORK_OVERTIME_MAX_DAYS = 31;
export const WORK_OVERTIME_MIN_MINUTES = 15;
/**
 * 720 minutes; together with the minimum this spans a quarter of an hour to half a day.
 */
export const WORK_OVERTIME_MAX_MINUTES = 12 * 60;

/**
 * Upper case, unlike the lower-case codes of the travel cash book, so a code passed from one to
 * the other must be converted first.
 */
export const WORK_CURRENCIES = ["RUB", "USD", "EUR", "INR"] as const;
/** In minor units of the currency. */
export const WORK_MONEY_MAX_MINOR = 2_000_000_000;
export const WORK_CLIENT_NAME_MAX = 80;
export const WORK_LINE_ITEM_TITLE_MAX = 120;
export const WORK_PAYOUT_NOTE_MAX = 300;
export const WORK_PAYMENT_REMINDER_MAX_DAYS = 60;
