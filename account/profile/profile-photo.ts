import { avatarDenialMessage, normalizePickedAvatar, validateAvatar, type AvatarFile } from "./avatar-rules";
import type { Profile } from "./use-profile";

import { openUploadForm } from "@/chat/composer/upload-form";
import { deleteFile } from "@/platform/files";
import {
  pickPortrait,
  requestCamera,
  takeLostPictures,
  takePortrait,
  type PickedImage,
} from "@/platform/media-picker";
import { errorForLog } from "@/shell/api/error-text";
import { CAMERA_REFUSED, chooseFor, wasChoosingFor } from "@/shell/picker-trip";
import { createStore, type ReadableStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";

const UPLOAD_FAILED = "Не удалось загрузить фотографию.";
const REMOVAL_FAILED = "Не удалось убрать фотографию.";
/** What the member was choosing for, should the system end the app behind the picker. */
const CHOICE = "profile-photo";

/** How it is told that the picker handed over nothing, or something that can't be a photo. */
type ChoiceFailures = { failed: string; unknownType: string };
const FROM_GALLERY = { failed: UPLOAD_FAILED, unknownType: "Не удалось определить тип фото." };
const FROM_CAMERA = {
  failed: "Не удалось получить фото с камеры.",
  unknownType: "Не удалось получить фото с камеры.",
};

export type ProfilePhotoState = {
  /** A photo comes from the picker, is sent or removed. */
  busy: boolean;
  /** The chosen one. It stays once it is sent: the portal's own would first have to arrive. */
  picture: string | null;
  notice: string | null;
  error: string | null;
};

export type ProfilePhoto = ReadableStore<ProfilePhotoState> & {
  /** The screen shows. The result tells that it has closed. */
  open: () => () => void;
  pickGallery: () => Promise<void>;
  pickCamera: () => Promise<void>;
  remove: () => Promise<void>;
};

type Services = Pick<Profile, "api" | "takePhoto" | "describeFailure">;

/** The member's photo: chosen, sent and removed, each at once and apart from the fields. */
export function createProfilePhoto({ api, takePhoto, describeFailure }: Services): ProfilePhoto {
  const state = createStore<ProfilePhotoState>({ busy: false, picture: null, notice: null, error: null });
  let isOpen = false;
  let choices = 0;
  const change = (part: Partial<ProfilePhotoState>) => state.set({ ...state.get(), ...part });

  function show(picture: string | null): void {
    const former = state.get().picture;
    change({ picture });
    if (former !== null && former !== picture) discard(former);
  }

  async function choose(
    pick: () => Promise<PickedImage | null>,
    { failed, unknownType }: ChoiceFailures,
  ): Promise<void> {
    if (state.get().busy) return;
    const choice = ++choices;
    change({ notice: null, error: null });
    try {
      const picked = await chooseFor(CHOICE, pick, {
        onReturn: (isBack) => change({ busy: isBack }),
        onOverdue: () => change({ busy: false }),
      });
      // A photo may come so late that the member has done something else since.
      if (choice !== choices || !isOpen) {
        if (picked) discard(picked.uri);
        return;
      }
      const file = picked && normalizePickedAvatar(picked);
      if (file) {
        await send(file);
      } else if (picked) {
        discard(picked.uri);
        change({ error: unknownType });
      }
    } catch (error) {
      console.warn("[account] фото не выбрано", errorForLog(error));
      if (choice === choices) change({ error: failed });
    }
    if (choice === choices) change({ busy: false });
  }

  async function send(file: AvatarFile): Promise<void> {
    const former = state.get().picture;
    change({ busy: true, picture: file.uri });
    const failure = await upload(file);
    if (failure === null) {
      if (former !== null) discard(former);
      change({ notice: "Фотография обновлена." });
      confirmTap();
    } else {
      change({ picture: former, error: failure });
      discard(file.uri);
    }
    if (!isOpen) show(null);
  }

  /** Why the portal has no new photo; null when it has. */
  async function upload(file: AvatarFile): Promise<string | null> {
    const opened = await openUploadForm(file, avatarRefusal).catch((error: unknown) => {
      console.warn("[account] фото не прочитано", errorForLog(error));
      return { refusal: UPLOAD_FAILED };
    });
    if ("refusal" in opened) return opened.refusal;
    try {
      takePhoto(await api.uploadAvatar(opened.form));
      return null;
    } catch (error) {
      return describeFailure(error, UPLOAD_FAILED);
    } finally {
      opened.close();
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    open() {
      isOpen = true;
      if (wasChoosingFor(CHOICE)) {
        void choose(async () => (await takeLostPictures())[0] ?? null, FROM_GALLERY);
      }
      return () => {
        isOpen = false;
        if (!state.get().busy) show(null);
      };
    },
    pickGallery: () => choose(pickPortrait, FROM_GALLERY),
    pickCamera: () =>
      choose(async () => {
        if (await requestCamera()) return takePortrait();
        change({ error: CAMERA_REFUSED });
        return null;
      }, FROM_CAMERA),
    async remove() {
      if (state.get().busy) return;
      choices += 1;
      change({ busy: true, notice: null, error: null });
      try {
        takePhoto(await api.deleteAvatar());
        show(null);
        change({ notice: "Фотография убрана." });
      } catch (error) {
        change({ error: describeFailure(error, REMOVAL_FAILED) });
      }
      change({ busy: false });
    },
  };
}

function avatarRefusal(file: Pick<AvatarFile, "type" | "sizeBytes">): string | null {
  const denial = validateAvatar(file);
  return denial && avatarDenialMessage(denial);
}

/** Pickers hand over copies. */
function discard(uri: string): void {
  deleteFile(uri).catch(() => undefined);
}
