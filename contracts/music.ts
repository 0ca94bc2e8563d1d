/*
 * Gathers the limits and choices for music uploads, listening and the radio, with the rules that
 * check values against them. normalizeMusicMime reduces the many declared names of an audio type
 * to one upload type, using the two name tables through mimeNamed. Its result is what
 * isMusicTranscodeMime expects, so normalising has to come first.
 */
import { isOneOf } from "./option-list";
import { MIB } from "./sizes";

// Uploads

export const MUSIC_ACCEPTED_MIME = ["audio/mpeg", "audio/mp4"] as const;
/** Accepted too, and converted by the portal. */
export const MUSIC_TRANSCODE_MIME = ["audio/flac", "audio/wav", "audio/ogg"] as const;
export const MUSIC_UPLOAD_MIME = [...MUSIC_ACCEPTED_MIME, ...MUSIC_TRANSCODE_MIME] as const;
export type MusicTranscodeMime = (typeof MUSIC_TRANSCODE_MIME)[number];
/**
 * Both name tables are keyed by this union, so a type added to the upload lists doesn't compile
 * until it has names in each.
 */
export type MusicUploadMime = (typeof MUSIC_UPLOAD_MIME)[number];

export const MUSIC_ACCEPTED_EXTENSIONS = [".mp3", ".m4a"] as const;
/**
 * These carry the point, while the EXTENSIONS table further down does not. Nothing ties the two
 * together, so a new extension has to be entered in both.
 */
export const MUSIC_TRANSCODE_EXTENSIONS = [".flac", ".wav", ".ogg", ".oga", ".opus"] as const;
export const MUSIC_UPLOAD_EXTENSIONS = [...MUSIC_ACCEPTED_EXTENSIONS, ...MUSIC_TRANSCODE_EXTENSIONS] as const;

export const MUSIC_COVER_ACCEPTED_MIME = ["image/jpeg", "image/png", "image/webp"] as const;

// Listening

export const MUSIC_TRACK_SORTS = ["fresh", "popular", "title"] as const;
export type MusicTrackSort = (typeof MUSIC_TRACK_SORTS)[number];
export const MUSIC_DEFAULT_TRACK_SORT = "title" satisfies MusicTrackSort;

export const MUSIC_AUDIOBOOK_KINDS = ["audiobook", "lecture"] as const;

/** In seconds. */
export const MUSIC_SEEK_STEPS = [5, 10, 15, 30, 60] as const;
export type MusicSeekStep = (typeof MUSIC_SEEK_STEPS)[number];
export const MUSIC_DEFAULT_SEEK_STEP = 15 satisfies MusicSeekStep;

/**
 * 21,600 seconds, which is six hours.
 */
export const MUSIC_STREAM_URL_TTL_SECONDS = 6 * 60 * 60;
export const MUSIC_BOOKMARK_LABEL_MAX = 120;

// Radio

export const MUSIC_RADIO_HEARTBEAT_MS = 20_000;
/** How long a listener counts without a heartbeat. */
export const MUSIC_RADIO_LISTENER_TTL_MS = 60_000;

export const MUSIC_RADIO_INSERT_MAX_BYTES = 20 * MIB;
export const MUSIC_RADIO_INSERT_MAX_SECONDS = 900;
export const MUSIC_RADIO_INSERT_MAX_DAYS_AHEAD = 30;
/**
 * A list apart from the track uploads: it has "audio/webm", which they lack, and leaves out
 * "audio/flac".
 */
export const MUSIC_RADIO_INSERT_MIME_TYPES = [
  "audio/mpeg",
  "audio/mp4",
  "audio/ogg",
  "audio/webm",
  "audio/wav",
] as const;

/** How many of each the radio shows to the public. */
export const MUSIC_RADIO_PUBLIC_AVATARS = 8;
export const MUSIC_RADIO_PUBLIC_RECENT = 3;
export const MUSIC_RADIO_PUBLIC_NAMES = 2;

// Rules

type MimeNames = Record<MusicUploadMime, readonly string[]>;

/** The types that devices and browsers declare for each upload type. */
const DECLARED_TYPES: MimeNames = {
  "audio/mpeg": [
    "audio/mpeg",
    "audio/mp3",
    "audio/x-mp3",
    "audio/mpeg3",
    "audio/x-mpeg",
    "audio/x-mpeg-3",
    "audio/mpg",
  ],
  "audio/mp4": ["audio/mp4", "audio/x-m4a", "audio/m4a", "audio/mp4a-latm", "audio/x-mp4"],
  "audio/flac": ["audio/flac", "audio/x-flac"],
  "audio/wav": ["audio/wav", "audio/x-wav", "audio/wave", "audio/vnd.wave"],
  "audio/ogg": ["audio/ogg", "audio/x-ogg", "audio/vorbis", "audio/opus", "application/ogg"],
};

/**
 * Lower case and without the point, the form that normalizeMusicMime cuts from a file name.
 */
const EXTENSIONS: MimeNames = {
  "audio/mpeg": ["mp3"],
  "audio/mp4": ["m4a"],
  "audio/flac": ["flac"],
  "audio/wav": ["wav"],
  "audio/ogg": ["ogg", "oga", "opus"],
};

/**
 * Searches the lists instead of using the name as a key, so "constructor" finds nothing rather
 * than an inherited property.
 */
function mimeNamed(names: MimeNames, name: string): MusicUploadMime | undefined {
  return MUSIC_UPLOAD_MIME.find((mime) => names[mime].includes(name));
}

/** The upload type behind a declared type, or behind the file's name when the declared type says nothing. */
export function normalizeMusicMime(type?: string | null, fileName?: string | null): string {
  // Parameters are cut off first: "Audio/MP3; codecs=mp3" becomes "audio/mp3", which the table
  // then leads to "audio/mpeg".
  const declared = (type ?? "").replace(/;.*/s, "").trim().toLowerCase();
  const known = mimeNamed(DECLARED_TYPES, declared);
  if (known) return known;

  const saysNothing = declared === "" || declared === "application/octet-stream";
  const point = fileName?.lastIndexOf(".") ?? -1;
  // A point at 0 is a name such as ".mp3" with no extension, and -1 means no point or no name. A
  // type that says something is returned even when unknown.
  if (!saysNothing || !fileName || point < 1) return declared;
  const extension = fileName
    .slice(point + 1)
    .trim()
    .toLowerCase();
  // An unknown extension falls back to the declared type, so the result may be empty or lie
  // outside MUSIC_UPLOAD_MIME.
  return mimeNamed(EXTENSIONS, extension) ?? declared;
}

/** Expects a normalised type. */
export function isMusicTranscodeMime(type: unknown): type is MusicTranscodeMime {
  return isOneOf(MUSIC_TRANSCODE_MIME, type);
}

export function isMusicTrackSort(value: unknown): value is MusicTrackSort {
  return isOneOf(MUSIC_TRACK_SORTS, value);
}

export function isMusicSeekStep(value: unknown): value is MusicSeekStep {
  // The steps are numbers, so the text "15" has to be converted before it gets here.
  return isOneOf(MUSIC_SEEK_STEPS, value);
}
