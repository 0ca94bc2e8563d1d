/*
 * Keeps which optional sections the chats tab shows and stores the choice as JSON under one key.
 * Stored text is read leniently over the defaults, a change goes through the persisted store as a
 * new record, and the keys to show are derived from the switches in the table's order. The hooks
 * read the shared store unless given another.
 */
import { secureStorage, type KeyValueStorage } from "@/platform/secure-storage";
import { createPersistedStore, type PersistedStore } from "@/shell/persisted-store";
import { usePersisted, usePersistedLoaded } from "@/shell/use-persisted";

export type HomeSectionKey = "quickConference" | "statuses" | "blog";
export type HomeSectionSwitches = Readonly<Record<HomeSectionKey, boolean>>;
export type HomeSection = { key: HomeSectionKey; label: string; note: string };

/** The optional sections of the chats tab, from top to bottom. */
export const HOME_SECTIONS: readonly HomeSection[] = [
  {
    key: "quickConference",
    label: "Быстрая конференция",
    note: "Строка под заголовком: созвон по ссылке до четырёх человек.",
  },
  {
    key: "statuses",
    label: "Статусы",
    note: "Полоса «Мой статус» и статусы собеседников над беседами. Кружки у аватаров в списке остаются.",
  },
  {
    key: "blog",
    label: "Блог-лента",
    note: "Свежие посты портала полосой над беседами. Вся лента всегда открывается из «Сервисов».",
  },
];

export const HOME_SECTIONS_DEFAULT: HomeSectionSwitches = Object.freeze({
  quickConference: true,
  statuses: true,
  blog: false,
});

export const HOME_SECTIONS_STORAGE_KEY = "tk.homeSections";

/**
 * Each switch falls back on its own: {"statuses":false,"blog":"yes"} gives statuses false,
 * quickConference true by default, and blog false, since a text isn't taken for a switch.
 */
export function parseHomeSections(text: string | null | undefined): HomeSectionSwitches {
  const switches = { ...HOME_SECTIONS_DEFAULT };
  if (!text) return switches;
  let stored: unknown;
  try {
    stored = JSON.parse(text);
  } catch {
    return switches;
  }
  // Valid JSON can still be null or a list, and typeof calls both of them objects, so each is
  // ruled out separately.
  if (typeof stored !== "object" || stored === null || Array.isArray(stored)) return switches;
  const values = new Map<string, unknown>(Object.entries(stored));
  for (const { key } of HOME_SECTIONS) {
    const value = values.get(key);
    if (typeof value === "boolean") switches[key] = value;
  }
  return switches;
}

/**
 * Naming the keys fixes their order and keeps others out. A new section must be added here too, or
 * its switch is never stored.
 */
export function serializeHomeSections({ quickConference, statuses, blog }: HomeSectionSwitches): string {
  return JSON.stringify({ quickConference, statuses, blog });
}

/** The same record when nothing changes. */
export function withHomeSection(
  switches: HomeSectionSwitches,
  key: HomeSectionKey,
  on: boolean,
): HomeSectionSwitches {
  // Handing back the same object is how an unchanged switch can be told from a change that needs
  // writing.
  return switches[key] === on ? switches : { ...switches, [key]: on };
}

export function shownHomeSections(
  switches: HomeSectionSwitches,
  { hasUser }: { hasUser: boolean },
): HomeSectionKey[] {
  // Without a user record statuses stay hidden whatever their switch says; the switch itself isn't
  // changed.
  return HOME_SECTIONS.map(({ key }) => key).filter(
    (key) => switches[key] && (key !== "statuses" || hasUser),
  );
}

export type HomeSectionsStore = Omit<PersistedStore<HomeSectionSwitches>, "update"> & {
  set(key: HomeSectionKey, on: boolean): Promise<void>;
};

export function createHomeSectionsStore(
  storage: Pick<KeyValueStorage, "getItem" | "setItem">,
): HomeSectionsStore {
  // update is taken out, so callers can turn one switch at a time but can't replace the whole
  // record.
  const { update, ...store } = createPersistedStore<HomeSectionSwitches>({
    storage,
    key: HOME_SECTIONS_STORAGE_KEY,
    initial: HOME_SECTIONS_DEFAULT,
    parse: parseHomeSections,
    serialize: serializeHomeSections,
  });
  return { ...store, set: (key, on) => update((current) => withHomeSection(current, key, on)) };
}

/** The choice belongs to the phone: it survives sign-out. */
export const homeSectionsStore = createHomeSectionsStore(secureStorage);

export function useHomeSections(store: HomeSectionsStore = homeSectionsStore): HomeSectionSwitches {
  return usePersisted(store);
}

export function useHomeSectionsLoaded(store: HomeSectionsStore = homeSectionsStore): boolean {
  return usePersistedLoaded(store);
}
