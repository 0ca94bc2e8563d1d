/*
 * Turns camera readings and typed codes into one hand-off per visit to the screen. The search
 * state, moved on by a clock, goes through `aimState` and `scanHelp` to become what the screen
 * shows. Readings and typed codes meet in `handOn`, which ends the search and calls `onFound`;
 * coming back into focus starts a new one.
 */
import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";

import {
  type AimState,
  aimState,
  type HandOff,
  type Lookup,
  scanHelp,
  shouldAcceptBarcode,
} from "./aim-state";
import { barcodeFromScan } from "./barcode-rules";

import type { BarcodeReading } from "@/platform/camera";
import { confirmTap } from "@/shell/ui/haptics";

type Search = {
  startedAt: number;
  now: number;
  /**
   * When a reading last gave no usable barcode; null until that happens.
   */
  sawAt: number | null;
  lookup: Lookup;
  /** The member wants to type the code in. */
  manualAsked: boolean;
};

const CLOCK_MS = 500;

const newSearch = (): Search => {
  const now = performance.now();
  return { startedAt: now, now, sawAt: null, lookup: "idle", manualAsked: false };
};

type Scanner = {
  aim: AimState;
  lookup: Lookup;
  hints: string[];
  showManual: boolean;
  askManual: () => void;
  onReading: (reading: BarcodeReading) => void;
  onTyped: (barcode: string) => void;
};

/** Looks for a product's code from when its screen comes to the front until it has handed one on. */
export function useScanner(onFound: (barcode: string, kind: "barcode" | "manual") => void): Scanner {
  const focused = useIsFocused();
  const [search, setSearch] = useState(newSearch);
  const handedOn = useRef(false);
  /** Outlives the way to the answer and back. */
  const last = useRef<HandOff | null>(null);

  const [wasFocused, setWasFocused] = useState(focused);
  // Runs during render, so the old search is replaced before it can be painted again. Storing
  // `focused` first keeps this to the change itself; otherwise the render would repeat without
  // end.
  if (focused !== wasFocused) {
    setWasFocused(focused);
    if (focused) setSearch(newSearch());
  }
  useEffect(() => {
    // `last` is deliberately not cleared with it: `shouldAcceptBarcode` needs the earlier code to
    // judge the first readings after a return.
    if (focused) handedOn.current = false;
  }, [focused]);

  const searches = focused && search.lookup === "idle";
  useEffect(() => {
    if (!searches) return;
    const timer = setInterval(
      () => setSearch((current) => ({ ...current, now: performance.now() })),
      CLOCK_MS,
    );
    return () => clearInterval(timer);
  }, [searches]);

  const handOn = (barcode: string, kind: "barcode" | "manual") => {
    // The camera reports the same code in a burst.
    if (handedOn.current) return;
    // A ref changes at once, so a second reading that arrives before the next render is already
    // stopped.
    handedOn.current = true;
    last.current = { barcode, at: performance.now() };
    setSearch((current) => ({ ...current, lookup: "pending" }));
    confirmTap();
    onFound(barcode, kind);
  };

  const { hints, offerManual } = scanHelp(search);
  return {
    aim: aimState(search),
    lookup: search.lookup,
    hints,
    showManual: search.manualAsked || offerManual,
    askManual: () => setSearch((current) => ({ ...current, manualAsked: true })),
    onReading({ kind, text }) {
      if (handedOn.current || !focused) return;
      const now = performance.now();
      const barcode = barcodeFromScan(text, kind);
      // Both times move together, as the clock may lag: with `now` at 1000, a reading at 1300
      // would otherwise lie 300 ms ahead of it.
      if (!barcode) setSearch((current) => ({ ...current, sawAt: now, now }));
      else if (shouldAcceptBarcode(barcode, last.current, now)) handOn(barcode, "barcode");
    },
    onTyped: (barcode) => handOn(barcode, "manual"),
  };
}
