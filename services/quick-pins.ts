/*
 * Holds the rules for pinned services as pure functions that leave the arrays they are given
 * untouched. Stored text comes in through parseQuickPins, changes yield new lists, and
 * serializeQuickPins turns a list back into text. There are at most five pins and no slug twice:
 * parsing and toggling see to that, while moving and reconciling add no pins and so keep it.
 */
import { visibleServices, type Service } from "./portal-services";

export type QuickPin = Pick<Service, "slug" | "name" | "url">;
export type PinOutcome = "pinned" | "unpinned" | "full";

export const QUICK_PIN_LIMIT = 5;
export const QUICK_PINS_STORAGE_KEY = "tk.quickPins";

export function pinnableServices(services: readonly Service[]): Service[] {
  return visibleServices(services).filter(({ status }) => status === "active");
}

/**
 * A whole Service fits the type QuickPin, so the fields are copied one by one to leave the others
 * behind.
 */
export function pinFromService({ slug, name, url }: QuickPin): QuickPin {
  return { slug, name, url };
}

/** Drops what is no pin, repeated slugs and all beyond the limit. */
export function parseQuickPins(text: string | null | undefined): readonly QuickPin[] {
  if (!text) return [];
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    return [];
  }
  if (!Array.isArray(stored)) return [];
  const pins: QuickPin[] = [];
  for (const entry of stored) {
    // The limit counts the pins that were kept, not the entries read: of seven entries with two
    // unusable ones, five still come through.
    if (pins.length === QUICK_PIN_LIMIT) break;
    const pin = readPin(entry);
    if (pin && !isPinned(pins, pin.slug)) pins.push(pin);
  }
  return pins;
}

function readPin(entry: unknown): QuickPin | null {
  if (typeof entry !== "object" || entry === null) return null;
  // An array gets this far as well, but has no slug and fails the next check.
  const { slug, name, url }: { slug?: unknown; name?: unknown; url?: unknown } = entry;
  if (typeof slug !== "string" || typeof name !== "string" || typeof url !== "string") return null;
  // Trimming serves the test alone, so " a " stays as it is and differs from "a". A blank url
  // isn't refused.
  return slug.trim() && name.trim() ? { slug, name, url } : null;
}

export function serializeQuickPins(pins: readonly QuickPin[]): string {
  return JSON.stringify(pins.map(pinFromService));
}

export function isPinned(pins: readonly QuickPin[], slug: string): boolean {
  return pins.some((pin) => pin.slug === slug);
}

export function togglePin(
  pins: readonly QuickPin[],
  service: QuickPin,
): { pins: readonly QuickPin[]; outcome: PinOutcome } {
  // Comes before the check of the limit, or nothing could be unpinned from a full bar.
  if (isPinned(pins, service.slug)) {
    return { pins: pins.filter(({ slug }) => slug !== service.slug), outcome: "unpinned" };
  }
  if (pins.length >= QUICK_PIN_LIMIT) return { pins, outcome: "full" };
  return { pins: [...pins, pinFromService(service)], outcome: "pinned" };
}

export function movePin(pins: readonly QuickPin[], slug: string, step: -1 | 1): readonly QuickPin[] {
  const from = pins.findIndex((pin) => pin.slug === slug);
  const pin = pins[from];
  const neighbour = pins[from + step];
  // An unknown slug gives index -1, and a step of 1 would then find pins[0] as its neighbour, so
  // the pin itself must be checked too. At the ends it is the neighbour that is missing.
  if (!pin || !neighbour) return pins;
  const moved = [...pins];
  moved[from] = neighbour;
  moved[from + step] = pin;
  return moved;
}

/** Refreshes names and addresses, and drops the pins of services that can't be pinned any more. */
export function reconcilePins(pins: readonly QuickPin[], services: readonly Service[]): readonly QuickPin[] {
  // Should the list repeat a slug, the last service with it wins.
  const offered = new Map(
    pinnableServices(services).map((service) => [service.slug, pinFromService(service)]),
  );
  // Goes through the pins, not the services, to keep the member's order. An empty list drops every
  // pin, so a list that hasn't arrived yet must not be passed as an empty one.
  return pins.flatMap(({ slug }) => offered.get(slug) ?? []);
}

export function samePins(a: readonly QuickPin[], b: readonly QuickPin[]): boolean {
  // Comparing text works because the serializer writes the same three fields in the same order. A
  // different order of pins counts as a difference.
  return serializeQuickPins(a) === serializeQuickPins(b);
}
