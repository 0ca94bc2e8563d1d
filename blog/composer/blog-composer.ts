import type { BlogApi } from "../blog-api";
import { announceBlogChange } from "../blog-changes";
import { blogCodeMessage, describeBlogError, describeFailedPhotos } from "../blog-errors";
import {
  addBlogPhotos,
  EMPTY_BLOG_DRAFT,
  remainingPhotoSlots,
  removeBlogPhoto,
  validateBlogDraft,
  type BlogDraft,
} from "./blog-draft";
import { PhotoGoneError } from "./blog-form";
import { discardPhotos, readyBlogPhotos, takeBlogAssets } from "./blog-photos";
import { createBlogSender } from "./blog-sender";

import { BLOG_POST_MAX_IMAGES } from "@/contracts/blog";
import {
  pickImages,
  requestCamera,
  takeLostPictures,
  takePicture,
  type PickedImage,
} from "@/platform/media-picker";
import { memoryOutlivesTrip } from "@/platform/trip-memory";
import { showAlert } from "@/shell/alert";
import { errorForLog } from "@/shell/api/error-text";
import { CAMERA_REFUSED, chooseFor, wasChoosingFor } from "@/shell/picker-trip";
import type { SessionValue } from "@/shell/session/session-context";
import { createStore, type ReadableStore } from "@/shell/store";
import { withPlural } from "@/shell/text/plural";
import { confirmTap } from "@/shell/ui/haptics";
import { tellFailure } from "@/shell/use-late-failure";

/** What the member was choosing for, should the system end the app behind the picker. */
const CHOICE = "blog";
const NO_ROOM = `Больше ${BLOG_POST_MAX_IMAGES} фотографий в пост не поместится.`;

export type PublishedPost = {
  id: string;
  /** What became of its photos, when some are missing. */
  notice: string | null;
};

export type BlogComposerState = {
  draft: BlogDraft;
  /** A picker is open, or has yet to hand over what was chosen there: nothing may leave without it. */
  choosing: boolean;
  publishing: boolean;
  formError: string | null;
  photoNotice: string | null;
  /** The composer has done its work. */
  published: PublishedPost | null;
};

export type BlogComposer = ReadableStore<BlogComposerState> & {
  /** Its screen shows. The result tells that it has closed; a post that is on its way goes on. */
  open: () => () => void;
  /** Once it is known who writes. */
  start: (authorId: string) => void;
  /** The post for the composer of a later sign-in, if that is the same member's. */
  leaveTo: (authorId: string) => BlogDraft | null;
  write: (part: Partial<Pick<BlogDraft, "title" | "text">>) => void;
  pickGallery: () => Promise<void>;
  pickCamera: () => Promise<void>;
  removePhoto: (key: string) => void;
  publish: () => Promise<void>;
  /** From now on somebody else tells the member about the published post. */
  handOver: () => void;
};

type BlogComposerApi = Pick<BlogApi, "create" | "author">;
type SignIn = Pick<SessionValue, "signInMark" | "getAccessToken">;

/** The composer that is open, or whose post went on without its screen: the next screen goes on with it. */
let unfinished: { composer: BlogComposer; signIn: unknown } | null = null;

export function blogComposerFor(blog: BlogComposerApi, session: SignIn): BlogComposer {
  const signIn = session.signInMark();
  if (unfinished && unfinished.signIn === signIn) return unfinished.composer;
  const composer = createBlogComposer(blog, session, unfinished?.composer);
  unfinished = { composer, signIn };
  return composer;
}

function createBlogComposer(
  blog: BlogComposerApi,
  { signInMark, getAccessToken }: SignIn,
  /** That of an earlier sign-in, which may have run out beneath its post. */
  former?: BlogComposer,
): BlogComposer {
  const state = createStore<BlogComposerState>({
    draft: EMPTY_BLOG_DRAFT,
    choosing: false,
    publishing: false,
    formError: null,
    photoNotice: null,
    published: null,
  });
  const sender = createBlogSender(blog, signInMark);
  let writer: string | null = null;
  let screens = 0;
  let isToldElsewhere = false;
  const change = (part: Partial<BlogComposerState>) => state.set({ ...state.get(), ...part });
  const edit = (draft: BlogDraft) => change({ draft, formError: null });
  const isSignedIn = () => getAccessToken() !== null;

  /** The next screen starts anew. */
  function forget(): void {
    if (unfinished?.composer === composer) unfinished = null;
  }

  function finish(): void {
    forget();
    discardPhotos(state.get().draft.photos);
    const notice = state.get().published?.notice;
    if (notice && !isToldElsewhere) showAlert({ title: "Не все фотографии загрузились", message: notice });
  }

  async function choose(pick: () => Promise<readonly PickedImage[]>): Promise<void> {
    if (state.get().choosing || state.get().publishing) return;
    change({ photoNotice: null });
    if (remainingPhotoSlots(state.get().draft) === 0) {
      change({ photoNotice: NO_ROOM });
      return;
    }
    change({ choosing: true });
    try {
      const ready = await chooseFor(CHOICE, async () => readyBlogPhotos(await pick()), {
        onReturn: () => undefined,
        onOverdue: () => change({ choosing: false }),
      });
      if (screens === 0 || state.get().publishing) discardPhotos(ready.files);
      else add(ready);
    } catch (error) {
      console.warn("[blog] фото не выбрано", errorForLog(error));
    }
    change({ choosing: false });
  }

  function add({ files, unread }: Awaited<ReturnType<typeof readyBlogPhotos>>): void {
    if (files.length + unread === 0) return;
    const { photos, denial } = takeBlogAssets(files, state.get().draft.photos.length);
    const { draft, dropped } = addBlogPhotos(state.get().draft, photos);
    const kept = new Set(draft.photos.map(({ uri }) => uri));
    discardPhotos(files.filter(({ uri }) => !kept.has(uri)));
    edit(draft);
    const notices = [
      unread > 0 && `Не удалось открыть ${withPlural(unread, "фотографию", "фотографии", "фотографий")}.`,
      denial,
      dropped > 0 && NO_ROOM,
    ];
    change({ photoNotice: notices.filter(Boolean).join(" ") || null });
  }

  const composer: BlogComposer = {
    get: state.get,
    subscribe: state.subscribe,
    open() {
      screens += 1;
      if (wasChoosingFor(CHOICE)) void choose(takeLostPictures);
      return () => {
        screens -= 1;
        // Who was signed out has not left the post.
        if (screens === 0 && !state.get().publishing && isSignedIn()) finish();
      };
    },
    start(authorId) {
      const left = writer === null ? former?.leaveTo(authorId) : null;
      if (left && state.get().draft === EMPTY_BLOG_DRAFT) edit(left);
      writer = authorId;
      sender.start(authorId);
    },
    leaveTo(authorId) {
      const { draft, publishing } = state.get();
      if (writer === authorId && !publishing) return draft;
      discardPhotos(draft.photos);
      return null;
    },
    write: (part) => edit({ ...state.get().draft, ...part }),
    pickGallery: () => choose(async () => (await pickImages(remainingPhotoSlots(state.get().draft))) ?? []),
    pickCamera: () =>
      choose(async () => {
        if (await requestCamera()) {
          const picture = await takePicture();
          return picture ? [picture] : [];
        }
        change({ photoNotice: CAMERA_REFUSED });
        return [];
      }),
    removePhoto(key) {
      const { draft, publishing } = state.get();
      if (publishing) return;
      edit(removeBlogPhoto(draft, key));
      discardPhotos(draft.photos.filter((photo) => photo.key === key));
    },
    async publish() {
      const { draft, choosing, publishing, published } = state.get();
      if (choosing || publishing || published) return;
      const mistake = validateBlogDraft(draft);
      if (mistake !== null) {
        change({ formError: blogCodeMessage(mistake) });
        return;
      }
      change({ publishing: true, formError: null });
      try {
        const { post, failed } = await sender.send(draft);
        forget();
        announceBlogChange({ kind: "created", post });
        confirmTap();
        change({ publishing: false, published: { id: post.id, notice: describeFailedPhotos(failed) } });
        if (screens === 0) finish();
      } catch (error) {
        const message = describePublishingError(error);
        change({ publishing: false, formError: message });
        if (screens > 0 && isSignedIn()) return;
        const waits = isSignedIn() || memoryOutlivesTrip ? " Он ждёт вас в форме нового поста." : "";
        tellFailure("Пост не опубликован", error, message + waits);
      }
    },
    handOver: () => void (isToldElsewhere = true),
  };
  return composer;
}

function describePublishingError(error: unknown): string {
  return error instanceof PhotoGoneError
    ? `Фотография ${error.place} больше не открывается. Уберите её или добавьте снова.`
    : describeBlogError(error, "Не удалось опубликовать пост.");
}
