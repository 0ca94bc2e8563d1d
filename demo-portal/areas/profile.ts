import { deletionOf, type GeoPlace, type StoredMember } from "../members";
import type { Portal } from "../portal";
import { isRecord } from "../server/exchange";
import { findFile } from "../server/form";
import { readFlag, readNumber, readOneOf, readOptionalText, readText } from "../server/input";
import { PortalError } from "../server/portal-error";

import type { Gender, SelfIdentificationAnswers } from "@/account/onboarding/onboarding-model";
import {
  ABOUT_MAX_LENGTH,
  detectSpiritualStage,
  findNameError,
  isLineageId,
  STATUS_LINE_MAX_LENGTH,
} from "@/contracts/catalogue";

const AVATAR_TYPES = ["image/jpeg", "image/png", "image/webp"];
const AVATAR_BYTES = 5 * 1024 * 1024;

export function profileArea({ routes, members, files }: Portal): void {
  routes.member("GET /users/me", (_exchange, member) => members.record(member));

  routes.member("PATCH /profile", (exchange, member) => {
    Object.assign(member, readPatch(exchange.json()));
    return members.record(member);
  });

  routes.member("POST /profile/avatar", (exchange, member) => {
    const upload = findFile(exchange.form(), "file");
    if (!upload) throw new PortalError(400, "Фото не пришло. Выберите его ещё раз.");
    if (upload.bytes.length > AVATAR_BYTES) throw new PortalError(413, "Фото слишком большое — до 5 МБ.");
    if (!AVATAR_TYPES.includes(upload.mimeType)) {
      throw new PortalError(400, "Такое фото не подойдёт. Нужен JPEG, PNG или WebP.");
    }
    member.avatar = files.keep(upload.bytes, upload.mimeType);
    return members.record(member);
  });

  routes.member("DELETE /profile/avatar", (_exchange, member) => {
    member.avatar = null;
    return members.record(member);
  });

  routes.member("POST /profile/delete-request", (_exchange, member) => {
    member.pendingDeletionAt ??= new Date().toISOString();
    return deletionOf(member);
  });

  routes.member("DELETE /profile/delete-request", (_exchange, member) => {
    member.pendingDeletionAt = null;
    return deletionOf(member);
  });

  routes.member("POST /self-identification/submit", (exchange, member) => {
    member.spiritualStage = detectSpiritualStage(readAnswers(exchange.json()));
  });
}

function readPatch(body: Record<string, unknown>): Partial<StoredMember> {
  const patch: Partial<StoredMember> = {};
  if ("name" in body) patch.name = readName(body.name, "Имя");
  if ("spiritualName" in body) {
    patch.spiritualName = readOptionalText(body.spiritualName, "Духовное имя", 200);
    if (patch.spiritualName !== null) readName(patch.spiritualName, "Духовное имя");
  }
  if ("statusLine" in body) {
    patch.statusLine = readOptionalText(body.statusLine, "Статус", STATUS_LINE_MAX_LENGTH);
  }
  if ("about" in body) patch.about = readOptionalText(body.about, "Рассказ о себе", ABOUT_MAX_LENGTH);
  if ("gender" in body) patch.gender = readOneOf<Gender>(body.gender, "Пол", ["male", "female"]);
  if ("lineage" in body) {
    if (!isLineageId(body.lineage)) throw new PortalError(400, "Традиция: такого значения нет");
    patch.lineage = body.lineage;
  }
  if ("homeLocation" in body) patch.homeLocation = readHome(body.homeLocation);
  return patch;
}

function readName(value: unknown, label: string): string {
  const name = String(value ?? "").trim();
  const error = findNameError(name, label);
  if (error) throw new PortalError(400, error);
  return name;
}

function readHome(value: unknown): GeoPlace {
  if (!isRecord(value)) throw new PortalError(400, "Город: выберите место из списка");
  return {
    city: readText(value.city, "Город", 200),
    country: readText(value.country, "Страна", 200),
    lat: readNumber(value.lat, "Широта", -90, 90),
    lon: readNumber(value.lon, "Долгота", -180, 180),
    displayName: readOptionalText(value.displayName, "Название", 500),
  };
}

function readAnswers(body: Record<string, unknown>): SelfIdentificationAnswers {
  return {
    interest: readOneOf(body.interest, "Интерес", [
      "beginning",
      "learning",
      "deepening",
      "devotional_service",
    ]),
    regularPractice: readOneOf(body.regularPractice, "Практика", [
      "none",
      "sometimes",
      "daily",
      "strict_daily",
    ]),
    currentFocus: readOneOf(body.currentFocus, "Что важно сейчас", [
      "curiosity",
      "basic_practice",
      "deep_practice",
      "service_community",
    ]),
    hasMentor: readFlag(body.hasMentor, "Наставник"),
    hasCommunity: readFlag(body.hasCommunity, "Община"),
    hasSpiritualName: readFlag(body.hasSpiritualName, "Духовное имя"),
    participatesInService: readFlag(body.participatesInService, "Служение"),
    wantsRecommendations: readFlag(body.wantsRecommendations, "Рекомендации"),
  };
}
