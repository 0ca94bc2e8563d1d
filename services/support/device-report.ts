/*
 * Gathers facts about the build and the device and words them as a short report for support.
 * readDeviceFacts picks the first usable value of each fact but leaves its spacing alone.
 * deviceReportLines then tidies the facts and leaves out each line that would say nothing, and
 * deviceReportText puts a heading above what remains. A missing fact shortens the report and never
 * fails it.
 */
import { SUPPORT_ORIGINS, type SupportOrigin } from "./support-origins";

import { buildConfig } from "@/platform/build-config";
import { deviceConstants } from "@/platform/device";
import { appVariant, type AppVariant } from "@/shell/variant/app-variant";

/** What support needs to know of the app and the phone. */
export type DeviceFacts = {
  appVersion: string | null;
  versionCode: number | null;
  channel: AppVariant["channel"] | null;
  platform: string;
  osVersion: string;
  brand: string | null;
  model: string | null;
};

const DEVICE_REPORT_HEADING = "— Сведения из приложения —";
/**
 * Indexed by the variant's channel, so a channel added to AppVariant needs its words here too.
 */
const CHANNELS = { site: "с сайта", store: "из магазина" };
/**
 * A map, since the platform is a free string: a name such as "constructor" finds nothing here,
 * while a plain object would answer with an inherited member.
 */
const PLATFORMS: ReadonlyMap<string, string> = new Map([
  ["android", "Android"],
  ["ios", "iOS"],
  ["web", "веб-версия"],
]);

export function readDeviceFacts(): DeviceFacts {
  const { version, androidVersionCode } = buildConfig();
  const { platform, osVersions, brands, model } = deviceConstants();
  return {
    appVersion: firstText([version]),
    versionCode: typeof androidVersionCode === "number" ? androidVersionCode : null,
    channel: readChannel(),
    platform,
    osVersion: firstText(osVersions) ?? "",
    brand: firstText(brands),
    model: firstText([model]),
  };
}

/**
 * Returns the value as it was found, spaces around it included; clean tidies it when the line is
 * written. Null when no value is a string with something in it.
 */
function firstText(values: readonly unknown[]): string | null {
  return values.find((value): value is string => typeof value === "string" && value.trim() !== "") ?? null;
}

function readChannel(): DeviceFacts["channel"] {
  // A variant that can't be read costs the report its channel, not the other facts.
  try {
    return appVariant().channel;
  } catch {
    return null;
  }
}

export function deviceReportLines(facts: DeviceFacts, origin: SupportOrigin | null): string[] {
  // A null origin passes through the && as null and is filtered out with the other missing lines,
  // so the order stays app, device, screen.
  return [appLine(facts), deviceLine(facts), origin && `Экран: ${SUPPORT_ORIGINS[origin].label}`].filter(
    (line) => line !== null,
  );
}

function appLine({ appVersion, versionCode, channel }: DeviceFacts): string | null {
  const version = clean(appVersion);
  // Without a version the build number and the channel are dropped too, as they stand in brackets
  // behind it.
  if (version === "") return null;
  // Code 57 from the site gives " (сборка 57, с сайта)". Code 1 without a channel leaves the list
  // empty, and then the brackets go as well.
  const extras = [
    versionCode !== null && versionCode > 1 && `сборка ${versionCode}`,
    channel && CHANNELS[channel],
  ].filter(Boolean);
  return `Приложение: Talinkora ${version}${extras.length > 0 ? ` (${extras.join(", ")})` : ""}`;
}

function deviceLine({ platform, osVersion, brand, model }: DeviceFacts): string | null {
  // An unknown platform goes by its own tidied name.
  const system = PLATFORMS.get(platform) ?? clean(platform);
  const parts = [
    deviceName(clean(brand), clean(model)),
    system === "" ? "" : `${system} ${clean(osVersion)}`.trim(),
  ].filter(Boolean);
  return parts.length > 0 ? `Устройство: ${parts.join(", ")}` : null;
}

/** Many models carry their brand in their name. */
function deviceName(brand: string, model: string): string {
  // Case is ignored, so "xiaomi" with "Xiaomi 13T" gives the model alone. An empty brand is a
  // prefix of every model and ends here too. Otherwise "google" and "Pixel 7" become "Google Pixel
  // 7".
  if (model.toLowerCase().startsWith(brand.toLowerCase()) && model !== "") return model;
  return `${brand.charAt(0).toUpperCase()}${brand.slice(1)} ${model}`.trim();
}

function clean(fact: string | null): string {
  // Line breaks inside a fact become spaces as well, so a fact can't split its line of the report
  // in two.
  return (fact ?? "").replace(/\s+/g, " ").trim();
}

/** The report as it is sent; empty when there is nothing to report. */
export function deviceReportText(lines: readonly string[]): string {
  return lines.length > 0 ? [DEVICE_REPORT_HEADING, ...lines].join("\n") : "";
}
