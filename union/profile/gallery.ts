import type { GalleryPhoto, GalleryState } from "../records";
import { describeUnionError, isNotFound, type UnionApi } from "../union-api";
import { openGalleryForm, UNREADABLE, type GalleryForm } from "./gallery-form";
import { GALLERY_PICK_LIMIT, movePhoto, uploadSummary } from "./gallery-rules";

import {
  pickImages,
  requestCamera,
  takeLostPictures,
  takePicture,
  type PickedImage,
} from "@/platform/media-picker";
import { showAlert } from "@/shell/alert";
import { FormerMemberError } from "@/shell/api/api-client";
import { errorForLog } from "@/shell/api/error-text";
import { isRefusal } from "@/shell/api/refusal";
import { createLoadedRecord, type LoadedRecord } from "@/shell/loaded-record";
import { CAMERA_REFUSED, chooseFor, wasChoosingFor } from "@/shell/picker-trip";
import { createStore, type ReadableStore } from "@/shell/store";

/** What the member was choosing for, should the system end the app behind the picker. */
const CHOICE = "union-gallery";

export type GalleryWork = {
  /** The one operation that runs. Uploads concern no photo that is shown. */
  running: { kind: "upload" | "visibility" | "reorder" | "delete"; photoId: string | null } | null;
  /** A picker is open, or has yet to hand over what was chosen there. */
  choosing: boolean;
  /** What became of the photos that were chosen last. */
  notice: { message: string; complete: boolean } | null;
  failure: { message: string; photoId: string | null } | null;
  /** The member is asked whether it may go. */
  leaving: GalleryPhoto | null;
};

export type Gallery = ReadableStore<GalleryWork> & {
  photos: LoadedRecord<GalleryState>;
  /** The editor shows. The result tells that it has closed; what runs goes on. */
  open: (onChanged: () => void) => () => void;
  pickGallery: () => Promise<void>;
  pickCamera: () => Promise<void>;
  setPublic: (photo: GalleryPhoto, isPublic: boolean) => Promise<void>;
  move: (photo: GalleryPhoto, step: -1 | 1) => Promise<void>;
  /** Asks first; null takes the question back. */
  askToDelete: (photo: GalleryPhoto | null) => void;
  deleteAsked: () => Promise<void>;
};

type GalleryApi = Pick<
  UnionApi,
  "gallery" | "uploadPhotos" | "setPhotoPublic" | "reorderPhotos" | "deletePhoto"
>;

/** The member's photos, and the one change to them that may run at a time. */
export function createGallery(api: GalleryApi, signInMark: () => unknown): Gallery {
  const signIn = signInMark();
  const photos = createLoadedRecord(api.gallery, (error) =>
    describeUnionError(error, "Не удалось загрузить фото."),
  );
  const state = createStore<GalleryWork>({
    running: null,
    choosing: false,
    notice: null,
    failure: null,
    leaving: null,
  });
  let current = Promise.resolve();
  let tellChange: (() => void) | null = null;
  const change = (part: Partial<GalleryWork>) => state.set({ ...state.get(), ...part });

  /** Changes what is shown at that moment. */
  function edit(next: (shown: GalleryState) => GalleryState): void {
    const shown = photos.get().data;
    if (shown) photos.take(next(shown));
  }

  async function run(running: NonNullable<GalleryWork["running"]>, work: () => Promise<void>): Promise<void> {
    if (state.get().running) return;
    change({ running, failure: null });
    current = perform(running.photoId, work);
    await current;
  }

  async function perform(photoId: string | null, work: () => Promise<void>): Promise<void> {
    try {
      await work();
      tellChange?.();
    } catch (error) {
      const message = describeUnionError(error, "Не удалось изменить фото.");
      change({ failure: { message, photoId } });
      if (!tellChange && !(error instanceof FormerMemberError)) {
        showAlert({ title: "Ваши фото не изменились", message });
      }
      // The photos may have been changed on the site meanwhile, or only the answer was lost: whoever doesn't see the
      // photo that has arrived would add it again.
      const loaded = photos.load();
      if (isRefusal(error)) await loaded;
    }
    change({ running: null });
  }

  async function add(pick: () => Promise<readonly PickedImage[]>): Promise<void> {
    if (state.get().choosing || state.get().running) return;
    change({ choosing: true });
    try {
      const picked = await chooseFor(CHOICE, pick, {
        onReturn: () => undefined,
        onOverdue: () => change({ choosing: false }),
      });
      if (picked.length > 0) await upload(picked);
    } catch (error) {
      console.warn("[union] фото не выбрано", errorForLog(error));
      change({ failure: { message: UNREADABLE, photoId: null } });
    }
    change({ choosing: false });
  }

  async function upload(picked: readonly PickedImage[]): Promise<void> {
    const opened = await openGalleryForm(picked, photos.get().data?.photos.length ?? 0);
    const { form, refusal } = opened;
    change({ notice: refusal === null ? null : { message: refusal, complete: false } });
    // Photos may come from a cloud so late that the member is doing something else by now.
    while (state.get().running) await current;
    if (form) await run({ kind: "upload", photoId: null }, () => send(form, refusal));
    opened.close();
  }

  async function send(form: FormData, refusal: GalleryForm["refusal"]): Promise<void> {
    if (signInMark() !== signIn) throw new FormerMemberError();
    const result = await api.uploadPhotos(form);
    // Shown even if the load fails, or the member would add them again.
    edit((shown) => {
      const known = new Set(shown.photos.map(({ id }) => id));
      const added = result.uploaded.map(({ photo }) => photo).filter(({ id }) => !known.has(id));
      return {
        ...shown,
        photos: [...shown.photos, ...added],
        usedBytes: added.reduce((total, { sizeBytes }) => total + sizeBytes, shown.usedBytes),
      };
    });
    const message = [uploadSummary(result), refusal].filter(Boolean).join(" ");
    const complete = refusal === null && result.failed.length === 0;
    change({ notice: message ? { message, complete } : null });
    await photos.load();
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    photos,
    open(onChanged) {
      tellChange = onChanged;
      if (wasChoosingFor(CHOICE)) void add(takeLostPictures);
      return () => {
        // The next screen may open before this one has closed.
        if (tellChange !== onChanged) return;
        tellChange = null;
        // The member has read it.
        if (!state.get().running) change({ notice: null, failure: null, leaving: null });
      };
    },
    pickGallery: () => add(async () => (await pickImages(GALLERY_PICK_LIMIT)) ?? []),
    pickCamera: () =>
      add(async () => {
        if (await requestCamera()) {
          const picture = await takePicture();
          return picture ? [picture] : [];
        }
        change({ notice: { message: CAMERA_REFUSED, complete: false } });
        return [];
      }),
    setPublic: ({ id }, isPublic) =>
      run({ kind: "visibility", photoId: id }, async () => {
        const changed = await api.setPhotoPublic(id, isPublic);
        edit((shown) => ({
          ...shown,
          photos: shown.photos.map((photo) => (photo.id === id ? changed : photo)),
        }));
      }),
    move: ({ id }, step) =>
      run({ kind: "reorder", photoId: id }, async () => {
        const former = photos.get().data;
        if (!former) return;
        const moved = { ...former, photos: movePhoto(former.photos, id, step) };
        photos.take(moved);
        try {
          photos.take(await api.reorderPhotos(moved.photos.map((photo) => photo.id)));
        } catch (error) {
          // A load may have brought something newer.
          if (photos.get().data === moved) photos.take(former);
          throw error;
        }
      }),
    askToDelete(leaving) {
      change({ leaving });
      if (!state.get().running) change({ failure: null });
    },
    async deleteAsked() {
      const { leaving } = state.get();
      if (!leaving) return;
      const { id, sizeBytes } = leaving;
      await run({ kind: "delete", photoId: id }, async () => {
        await api.deletePhoto(id).catch((error: unknown) => {
          // A former answer was lost, or the photo was deleted on the site.
          if (!isNotFound(error)) throw error;
        });
        change({ leaving: null });
        edit((shown) => ({
          ...shown,
          photos: shown.photos.filter((photo) => photo.id !== id),
          usedBytes: Math.max(0, shown.usedBytes - sizeBytes),
        }));
      });
    },
  };
}
