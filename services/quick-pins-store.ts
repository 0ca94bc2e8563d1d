/*
 * Keeps the pinned services in storage and turns the pure functions of quick-pins into operations
 * of a store. Toggling, moving and reconciling all go through one helper, which spares the store
 * changes that change nothing. Components read the shared store through the hooks at the end,
 * which take another store as well.
 */
import type { Service } from "./portal-services";
import {
  movePin,
  parseQuickPins,
  QUICK_PINS_STORAGE_KEY,
  reconcilePins,
  samePins,
  serializeQuickPins,
  togglePin,
  type PinOutcome,
  type QuickPin,
} from "./quick-pins";

import { secureStorage, type KeyValueStorage } from "@/platform/secure-storage";
import { createPersistedStore, type PersistedStore } from "@/shell/persisted-store";
import { usePersisted, usePersistedLoaded } from "@/shell/use-persisted";

type Pins = readonly QuickPin[];

/** No operation fails; each resolves once its change has been written, or could not be. */
export type QuickPinsStore = Omit<PersistedStore<Pins>, "update"> & {
  toggle(service: QuickPin): Promise<PinOutcome>;
  move(slug: string, step: -1 | 1): Promise<void>;
  reconcile(services: readonly Service[]): Promise<void>;
};

export function createQuickPinsStore(storage: Pick<KeyValueStorage, "getItem" | "setItem">): QuickPinsStore {
  // `update` is held back from the returned store, so callers can't get round the comparison in
  // `change`.
  const { update, ...store } = createPersistedStore<Pins>({
    storage,
    key: QUICK_PINS_STORAGE_KEY,
    initial: [],
    parse: parseQuickPins,
    serialize: serializeQuickPins,
  });
  const change = (next: (pins: Pins) => Pins) =>
    update((pins) => {
      const changed = next(pins);
      // Giving back the very same array is how the store learns that nothing changed. Reconciling
      // builds a new array even when its pins are equal, and that would otherwise be written and
      // announced.
      return samePins(changed, pins) ? pins : changed;
    });
  return {
    ...store,
    async toggle(service) {
      // The outcome depends on the pins at the moment the update runs, so it is set inside the
      // callback and read after the wait. "full" is just a starting value.
      let outcome: PinOutcome = "full";
      await change((pins) => {
        const result = togglePin(pins, service);
        outcome = result.outcome;
        return result.pins;
      });
      return outcome;
    },
    move: (slug, step) => change((pins) => movePin(pins, slug, step)),
    reconcile: (services) => change((pins) => reconcilePins(pins, services)),
  };
}

/** The pins belong to the phone: they survive sign-out and never reach the server. */
export const quickPinsStore = createQuickPinsStore(secureStorage);

export function useQuickPins(store: QuickPinsStore = quickPinsStore): Pins {
  return usePersisted(store);
}

export function useQuickPinsLoaded(store: QuickPinsStore = quickPinsStore): boolean {
  return usePersistedLoaded(store);
}
