import { useEffect } from "react";

import { onAppPhaseChange } from "@/platform/app-state";
import { type CameraPermission, readCameraPermission, requestCameraPermission } from "@/platform/camera";
import { createStore, useStore } from "@/shell/store";

/** "blocked": the system asks no more, and only its settings can allow the camera. */
export type CameraAccess = "ask" | "granted" | "blocked";
export type CameraPurpose = "barcode" | "label" | "eye";
export type CameraWording = { title: string; body: string; action: string; fallback: string };

export function cameraAccess(permission: CameraPermission | null): CameraAccess {
  if (!permission) return "ask";
  if (permission.granted) return "granted";
  return permission.canAskAgain ? "ask" : "blocked";
}

export function cameraAction(access: CameraAccess): "none" | "request" | "settings" {
  if (access === "granted") return "none";
  return access === "ask" ? "request" : "settings";
}

type PurposeWording = { body: string; fallback: string; blockedFallback: string };

const PURPOSES: Record<CameraPurpose, PurposeWording> = {
  barcode: {
    body: "Камера читает штрихкод с упаковки — прямо на телефоне, снимок никуда не отправляется. На сервер уходит только сам код, чтобы найти состав.",
    fallback: "Не хотите включать камеру — введите цифры штрихкода вручную.",
    blockedFallback: "Или просто введите цифры штрихкода вручную — сканер не нужен.",
  },
  label: {
    body: "Снимок состава уходит на сервер Talinkora, и там его прочитают. Если отправите продукт в базу, снимок пойдёт вместе с ним на проверку.",
    fallback: "Без снимка состав не прочитать. Проверить другой продукт можно по штрихкоду.",
    blockedFallback: "Без снимка состав не прочитать. Проверить другой продукт можно по штрихкоду.",
  },
  eye: {
    body: "Камера смотрит вместо вас, а телефон говорит вслух, что видит: номер автобуса, товар и цену. Кадры уходят на сервер Talinkora только на время разбора и нигде не сохраняются.",
    fallback: "Без камеры помощник не работает. Остальные средства «Здоровья» доступны и без неё.",
    blockedFallback: "Без камеры помощник не работает. Остальные средства «Здоровья» доступны и без неё.",
  },
};

export function describeCameraAccess(
  access: CameraAccess,
  purpose: CameraPurpose = "barcode",
): CameraWording | null {
  if (access === "granted") return null;
  const { body, fallback, blockedFallback } = PURPOSES[purpose];
  if (access === "ask") return { title: "Нужна камера", body, action: "Разрешить камеру", fallback };
  return {
    title: "Камера отключена в настройках",
    body: "Система больше не спросит про камеру из приложения. Включить её можно в настройках телефона, в разрешениях Talinkora.",
    action: "Открыть настройки",
    fallback: blockedFallback,
  };
}

type CameraAccessValue = {
  access: CameraAccess;
  /** Asks the system for the camera; what it answers shows in `access`. */
  request: () => void;
};

/** Outlives its screens, so that a camera screen opened again doesn't begin with the question. */
const permission = createStore<CameraPermission | null>(null);

function learn(answer: Promise<CameraPermission>): void {
  // One that can't be read stays as it was last told.
  answer.then(permission.set, () => undefined);
}
const read = () => learn(readCameraPermission());
const request = () => learn(requestCameraPermission());

/** What the system allows right now, also after the member has been to its settings. */
export function useCameraAccess(): CameraAccessValue {
  useEffect(() => {
    read();
    return onAppPhaseChange((phase) => {
      if (phase === "active") read();
    });
  }, []);
  return { access: cameraAccess(useStore(permission)), request };
}
