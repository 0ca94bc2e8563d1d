import {
  normalizePickedStatusMedia,
  statusDenial,
  statusMediaDenial,
  type PickedStatusMedia,
  type StatusMediaKind,
} from "./status-draft-rules";
import { createStatusSender } from "./status-sender";
import type { StatusApi } from "./statuses-api";

import { CHAT_STATUS_VIDEO_MAX_SECONDS } from "@/contracts/chat";
import { deleteFile, fileSize } from "@/platform/files";
import {
  pickPictureOrVideo,
  requestCamera,
  takeLostPictures,
  takePicture,
  takeVideo,
  type PickedMedia,
} from "@/platform/media-picker";
import { errorForLog, screenErrorText } from "@/shell/api/error-text";
import { toOwnFile } from "@/shell/own-file";
import { CAMERA_REFUSED, chooseFor, wasChoosingFor } from "@/shell/picker-trip";
import { createStore, type ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { createUnsent } from "@/shell/unsent";
import { tellFailure } from "@/shell/use-late-failure";

const SOURCE = "components/chat/statuses/status-composer";
const PUBLISHING_FAILED = "Не удалось опубликовать статус";
/** What the member was choosing for, should the system end the app behind the picker. */
const CHOICE = "status";

export type StatusDraftState = {
  text: string;
  media: PickedStatusMedia | null;
  /** A picker is open, or has yet to hand over what was chosen there: nothing may leave without it. */
  choosing: boolean;
  /** The status is on its way. */
  pending: boolean;
  message: string | null;
};

export type StatusDraft = ReadableStore<StatusDraftState> & {
  /** The sheet shows. The result tells that it has closed. */
  open: () => () => void;
  /** A call or another screen closes the sheet, not the member: its next opening goes on with this draft. */
  keep: () => void;
  isOpen: () => boolean;
  write: (text: string) => void;
  pickGallery: () => Promise<void>;
  pickCamera: (kind: StatusMediaKind) => Promise<void>;
  removeMedia: () => void;
  /**
   * Whether the server took the status. A sheet that closes meanwhile stops nothing; a failure is then told in an
   * alert.
   */
  publish: () => Promise<boolean>;
};

type DraftApi = Pick<StatusApi, "create" | "feed">;

/** Also what calls have interrupted. */
const unsentStatus = createUnsent<StatusDraft>();

/** The status that the member is writing: an empty one, unless one waits from before. */
export function openStatusDraft(api: DraftApi, memberId: string): StatusDraft {
  return unsentStatus.of(memberId) ?? createStatusDraft(api, memberId);
}

function createStatusDraft(api: DraftApi, memberId: string): StatusDraft {
  const state = createStore<StatusDraftState>({
    text: "",
    media: null,
    choosing: false,
    pending: false,
    message: null,
  });
  const sender = createStatusSender(api, { source: SOURCE, unreadable: PUBLISHING_FAILED });
  let isOpen = false;
  const isKept = () => unsentStatus.of(memberId) === draft;
  const hasSheet = () => isOpen || isKept();
  const change = (part: Partial<StatusDraftState>) => state.set({ ...state.get(), ...part });

  function hold(media: PickedStatusMedia | null): void {
    const former = state.get().media;
    change({ media, message: media && statusMediaDenial(media) });
    discard(former);
  }

  /** Nothing changes when the member went back from the picker. */
  async function choose(pick: () => Promise<PickedMedia | null>): Promise<void> {
    if (state.get().choosing || state.get().pending) return;
    change({ choosing: true, message: null });
    try {
      const media = await chooseFor(CHOICE, async () => prepare(await pick()), {
        onReturn: () => undefined,
        onOverdue: () => change({ choosing: false }),
      });
      if (!hasSheet() || state.get().pending) discard(media);
      else if (media) hold(media);
    } catch (error) {
      console.warn(`[${SOURCE}]`, errorForLog(error));
      change({ message: "Не удалось получить файл" });
    }
    change({ choosing: false });
  }

  const draft: StatusDraft = {
    get: state.get,
    subscribe: state.subscribe,
    open() {
      isOpen = true;
      sender.start();
      if (isKept()) unsentStatus.forget();
      if (wasChoosingFor(CHOICE)) void choose(async () => (await takeLostPictures())[0] ?? null);
      return () => {
        isOpen = false;
        if (!hasSheet() && !state.get().pending) hold(null);
      };
    },
    keep: () => unsentStatus.keep(memberId, draft),
    isOpen: () => isOpen,
    write: (text) => change({ text }),
    pickGallery: () => choose(pickPictureOrVideo),
    pickCamera: (kind) =>
      choose(async () => {
        if (await requestCamera()) {
          return kind === "photo" ? takePicture() : takeVideo(CHAT_STATUS_VIDEO_MAX_SECONDS);
        }
        change({ message: CAMERA_REFUSED });
        return null;
      }),
    removeMedia() {
      if (!state.get().pending) hold(null);
    },
    async publish() {
      const { text, media, pending, choosing } = state.get();
      if (choosing || pending) return false;
      const denial = statusDenial({ text, media });
      if (denial !== null) {
        change({ message: denial });
        return false;
      }
      change({ pending: true, message: null });
      try {
        await sender.send({ text, media });
      } catch (failure) {
        const words = screenErrorText(SOURCE, failure, PUBLISHING_FAILED);
        change({ pending: false, message: words });
        // It waits for the next sheet.
        if (!isOpen && tellFailure(PUBLISHING_FAILED, failure, words)) draft.keep();
        if (!hasSheet()) discard(media);
        return false;
      }
      change({ pending: false });
      confirmTap();
      if (isKept()) unsentStatus.forget();
      discard(media);
      return true;
    },
  };
  return draft;
}

/** Pickers often don't tell the size, or tell that of the original. Photos become smaller, and everybody can see them. */
async function prepare(asset: PickedMedia | null): Promise<PickedStatusMedia | null> {
  if (!asset) return null;
  const picked = normalizePickedStatusMedia(asset);
  const file = await toOwnFile(picked);
  if (file.uri !== picked.uri) discard(picked);
  const sizeBytes = await fileSize(file.uri);
  if (!sizeBytes) throw new Error("The file is empty or has gone");
  return { ...picked, ...file, sizeBytes };
}

/** Pickers hand over copies. */
function discard(media: { uri: string } | null): void {
  if (media) deleteFile(media.uri).catch(() => undefined);
}
