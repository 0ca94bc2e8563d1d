import type { GroupCall } from "./group-call-records";
import type { GroupCallPhase } from "./group-call-state";
import type { ScreenState } from "./group-calls-api";

import { withPlural } from "@/shell/text/plural";

type MaybeCall = GroupCall | null | undefined;

/** Older phones have no safe way to show a screen. */
export const MIN_SCREEN_SHARE_ANDROID_API = 29;
/** Of the display's width and height: text stays readable, and weak phones keep up. */
export const SCREEN_CAPTURE_SCALE = 0.75;

const CALL_IS_OVER = "Звонок уже закончился";

/** A line that tells of a group call, with its button: back into the member's own, or into one to join. */
export type CallStripView = {
  kind: "own" | "invite";
  callId: string;
  title: string;
  action: string;
  blocked: boolean;
};

const isLive = (call: MaybeCall): call is GroupCall => call?.status === "live";

export function seatsLabel({ participants, maxParticipants }: GroupCall): string {
  return `${participants.length} из ${maxParticipants}`;
}

export function peopleLabel(count: number): string {
  return withPlural(count, "человек", "человека", "человек");
}

export function ownCallBanner(call: GroupCall): CallStripView {
  return {
    kind: "own",
    callId: call.id,
    title: `Вы в звонке · ${seatsLabel(call)}`,
    action: "Вернуться в звонок",
    blocked: false,
  };
}

export function conversationCallStrip(
  conversationId: string,
  ownCall: MaybeCall,
  liveCall: MaybeCall,
  selfId: string,
  phase: GroupCallPhase,
): CallStripView | null {
  if (ownCall?.conversationId === conversationId) return ownCallBanner(ownCall);
  if (!isLive(liveCall)) return null;
  const { label, blocked } = joinAction(liveCall, selfId, phase, Boolean(ownCall), "Войти");
  return {
    kind: "invite",
    callId: liveCall.id,
    title: `Идёт звонок · ${seatsLabel(liveCall)}`,
    action: label,
    blocked,
  };
}

/** The button that leads into a live call. */
export function joinAction(
  call: GroupCall,
  selfId: string,
  phase: GroupCallPhase,
  inOtherCall: boolean,
  offer: string,
): { label: string; blocked: boolean } {
  const reason = joinObstacle(call, selfId, phase, inOtherCall);
  return { label: reason ?? offer, blocked: reason !== null };
}

function joinObstacle(
  { participants, maxParticipants }: GroupCall,
  selfId: string,
  phase: GroupCallPhase,
  inOtherCall: boolean,
): string | null {
  if (phase === "joining") return "Входим…";
  if (inOtherCall) return "Вы в другом звонке";
  if (participants.some(({ user }) => user.id === selfId)) return "Вы уже в звонке";
  return participants.length >= maxParticipants ? "Мест нет" : null;
}

export type OutgoingVideo = "camera" | "screen" | null;

/** What the others get to see of the member. Nobody is filmed who has left the app. */
export function outgoingVideo(
  phase: GroupCallPhase,
  cameraOn: boolean,
  screenOn: boolean,
  appState: "active" | "inactive" | "background",
  pipActive: boolean,
): OutgoingVideo {
  if (phase !== "active") return null;
  if (screenOn) return "screen";
  return cameraOn && (appState !== "background" || pipActive) ? "camera" : null;
}

export type VideoTile = {
  userId: string;
  isSelf: boolean;
  view: "video" | "avatar";
  /** The picture is a shared screen. */
  screen: boolean;
};

/** `remoteStreams` and `remoteVideoOff` hold the ids of members. */
export function videoTiles(
  call: MaybeCall,
  selfId: string,
  sendingVideo: boolean,
  sharingScreen = false,
  remoteStreams: ReadonlySet<string> = new Set(),
  remoteVideoOff: ReadonlySet<string> = new Set(),
): VideoTile[] {
  return (call?.participants ?? []).map(({ user, video, screen }) => {
    const isSelf = user.id === selfId;
    const seen = isSelf ? sendingVideo : video && remoteStreams.has(user.id) && !remoteVideoOff.has(user.id);
    return {
      userId: user.id,
      isSelf,
      view: seen ? "video" : "avatar",
      screen: isSelf ? sendingVideo && sharingScreen : screen,
    };
  });
}

export function camerasOn(call: MaybeCall): number {
  return call?.participants.filter(({ video }) => video).length ?? 0;
}

/** Whether the others leave a place for one more picture. */
function hasVideoSeat({ participants, maxVideoParticipants }: GroupCall, selfId: string): boolean {
  return participants.filter(({ user, video }) => video && user.id !== selfId).length < maxVideoParticipants;
}

export type CameraButtonView = { willEnable: boolean; blocked: boolean; blockedReason: string | null };

export function cameraButtonState(call: MaybeCall, selfId: string, cameraOn: boolean): CameraButtonView {
  if (cameraOn) return { willEnable: false, blocked: false, blockedReason: null };
  const blockedReason = !isLive(call)
    ? CALL_IS_OVER
    : hasVideoSeat(call, selfId)
      ? null
      : "В групповом видео могут участвовать трое";
  return { willEnable: true, blocked: blockedReason !== null, blockedReason };
}

export type ScreenSharer = { id: string; name: string };

export function screenSharer(call: MaybeCall): ScreenSharer | null {
  const sharer = call?.participants.find(({ screen }) => screen)?.user;
  return sharer ? { id: sharer.id, name: sharer.name } : null;
}

export function canShareScreen(os: string, version: number | string): boolean {
  return os === "android" && Number.parseInt(String(version), 10) >= MIN_SCREEN_SHARE_ANDROID_API;
}

export type ScreenButtonView = {
  visible: boolean;
  willStart: boolean;
  blocked: boolean;
  blockedReason: string | null;
};

export function screenButtonState(
  call: MaybeCall,
  selfId: string,
  sharing: boolean,
  supported: boolean,
): ScreenButtonView {
  if (!supported) return { visible: false, willStart: true, blocked: true, blockedReason: null };
  if (sharing) return { visible: true, willStart: false, blocked: false, blockedReason: null };
  const blockedReason = screenObstacle(call, selfId);
  return { visible: true, willStart: true, blocked: blockedReason !== null, blockedReason };
}

function screenObstacle(call: MaybeCall, selfId: string): string | null {
  if (!isLive(call)) return CALL_IS_OVER;
  const sharer = screenSharer(call);
  if (sharer && sharer.id !== selfId) return `Экран показывает ${sharer.name}`;
  // The screen may take the place of the member's own camera.
  const holdsSeat = call.participants.some(({ user, video }) => video && user.id === selfId);
  return holdsSeat || hasVideoSeat(call, selfId)
    ? null
    : "Все места под видео заняты — экран занимает место камеры";
}

/** Gives the place back to the camera, if the member wants it on. */
export function screenStopPatch(cameraOn: boolean): Extract<ScreenState, { screen: false }> {
  return { screen: false, video: cameraOn };
}

/** While the screen is shared the camera is a wish for later, and the place is taken anyway. */
export function cameraToggleNeedsServer(sharing: boolean): boolean {
  return !sharing;
}

/** Whether the others are still told of a screen that the member no longer shares. */
export function screenFlagStale(
  call: MaybeCall,
  selfId: string,
  sharing: boolean,
  startPending: boolean,
): boolean {
  if (sharing || startPending) return false;
  return call?.participants.some(({ user, screen }) => screen && user.id === selfId) ?? false;
}

const CAPTURE_ERRORS = new Map<unknown, string | null>([
  // The member's own choice: nothing to tell.
  ["NotAllowedError", null],
  ["AbortError", "Телефон не дал начать показ экрана — попробуйте ещё раз"],
  ["SecurityError", "Телефон запретил показ экрана этому приложению"],
]);

/** Why the screen is not shown; null when there is nothing to say. */
export function describeScreenShareError(
  error: unknown,
  isServerError: (error: unknown) => error is Error,
): string | null {
  if (isServerError(error)) return error.message;
  const { name, message }: { name?: unknown; message?: unknown } = Object(error);
  // Phones name the kind in the message.
  const text = CAPTURE_ERRORS.get([name, message].find((word) => CAPTURE_ERRORS.has(word)));
  return text === undefined ? "Не удалось показать экран" : text;
}
