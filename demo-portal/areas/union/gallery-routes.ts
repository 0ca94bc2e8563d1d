/*
 * Serves a member's own photo gallery: listing, uploading, publishing, reordering and deleting.
 * The handlers work on the array the store keeps under the caller's id, so a photo id is looked up
 * in that member's gallery alone. Adding, reordering and deleting put a new array into the store,
 * while publishing changes the stored photo in place.
 */
import { randomUUID } from "node:crypto";

import type { GalleryState, PhotoUploadResult } from "@/union/records";

import type { Portal } from "../../portal";
import type { FormPart } from "../../server/form";
import { readFlag, readIds } from "../../server/input";
import { pictureSize } from "../../server/picture-size";
import { PortalError } from "../../server/portal-error";
import type { StoredPhoto, UnionStore } from "./union-store";

const MIB = 1024 * 1024;
const PHOTO_BYTES = 20 * MIB;
const QUOTA_BYTES = 100 * MIB;
const PHOTOS_AT_ONCE = 10;
const PHOTO_TYPES = ["image/jpeg", "image/png", "image/webp"];

export function galleryRoutes({ routes, files }: Portal, store: UnionStore): void {
  const usedBy = (userId: string) =>
    store.galleryOf(userId).reduce((total, { sizeBytes }) => total + sizeBytes, 0);
  const galleryOf = (userId: string): GalleryState => ({
    photos: store.galleryOf(userId).map((photo) => store.photo(photo)),
    usedBytes: usedBy(userId),
    quotaBytes: QUOTA_BYTES,
  });
  const findPhoto = (userId: string, photoId: string): StoredPhoto => {
    const photo = store.galleryOf(userId).find(({ id }) => id === photoId);
    if (!photo) throw new PortalError(404, "Этого фото уже нет");
    return photo;
  };

  routes.member("GET /profile/photos", (_exchange, { id }) => galleryOf(id));

  routes.member("POST /profile/photos", (exchange, { id }): PhotoUploadResult => {
    // Parts under another field name, or without a file name, are left out before the count is
    // checked.
    const parts = exchange.form().filter(({ name, fileName }) => name === "files" && fileName !== null);
    if (parts.length === 0) throw new PortalError(400, "Фото не пришло. Выберите его ещё раз.");
    if (parts.length > PHOTOS_AT_ONCE) {
      throw new PortalError(400, `За один раз — не больше ${PHOTOS_AT_ONCE} фото.`);
    }
    const result: PhotoUploadResult = { uploaded: [], failed: [] };
    for (const part of parts) {
      // Free space is worked out anew for each file, as those accepted before it are in the store
      // by now. With 95 MiB used, a 4 MiB file passes and a 2 MiB one after it is refused; the
      // rest of the batch goes on.
      const message = refusalOf(part, QUOTA_BYTES - usedBy(id));
      if (message !== null) {
        result.failed.push({ fileName: part.fileName ?? "", message });
        continue;
      }
      const photo = {
        id: randomUUID(),
        file: files.keep(part.bytes, part.mimeType),
        thumbnail: null,
        isPublic: false,
        sizeBytes: part.bytes.length,
      };
      store.galleries.set(id, [...store.galleryOf(id), photo]);
      result.uploaded.push({ photo: store.photo(photo) });
    }
    return result;
  });

  routes.member("PATCH /profile/photos/{id}", (exchange, { id }) => {
    const photo = findPhoto(id, exchange.param("id"));
    photo.isPublic = readFlag(exchange.json().isPublic, "Показывать");
    return store.photo(photo);
  });

  routes.member("PUT /profile/photos/order", (exchange, { id }) => {
    // A repeated id shortens the list and so ends in the 409 below. A foreign id in a list of the
    // right length gets a 404 from findPhoto, which runs before the store is written, so the old
    // order stays.
    const wanted = [...new Set(readIds(exchange.json().photoIds, "Порядок"))];
    if (wanted.length !== store.galleryOf(id).length) {
      throw new PortalError(409, "Список фото изменился. Откройте его ещё раз.");
    }
    store.galleries.set(
      id,
      wanted.map((photoId) => findPhoto(id, photoId)),
    );
    return galleryOf(id);
  });

  routes.member("DELETE /profile/photos/{id}", (exchange, { id }) => {
    const photo = findPhoto(id, exchange.param("id"));
    store.galleries.set(
      id,
      store.galleryOf(id).filter((other) => other !== photo),
    );
  });
}

/** Null for a photo that may stay. */
function refusalOf({ mimeType, bytes }: FormPart, free: number): string | null {
  // The declared type alone is not enough: the bytes must also yield a picture size.
  if (!PHOTO_TYPES.includes(mimeType) || !pictureSize(bytes)) {
    return "Фото не подошло: нужен JPEG, PNG или WebP.";
  }
  if (bytes.length > PHOTO_BYTES) return "Фото слишком большое — до 20 МБ.";
  // A file that fills the remaining space exactly still fits.
  return bytes.length > free ? "Для этого фото не хватает места. Удалите ненужные." : null;
}
