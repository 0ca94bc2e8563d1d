/** What the scanner sees: no code, one that can't be read whole, or a product's code that was handed on. */
export type AimState = "searching" | "unstable" | "read";
export type Lookup = "idle" | "pending";
export type HandOff = { barcode: string; at: number };

const AIM_HOLD_MS = 900;
const HELP_AFTER_MS = 8000;
const MANUAL_AFTER_MS = 13_000;
const SAME_CODE_COOLDOWN_MS = 2500;

type AimWording = {
  /** The theme's colour of this name. */
  tone: "danger" | "warning" | "success";
  title: string;
  hint: string;
  accessibilityLabel: string;
};

const AIM_WORDING: Record<AimState, AimWording> = {
  searching: {
    tone: "danger",
    title: "Наведите на штрихкод",
    hint: "Поместите полоски внутрь рамки, держите телефон в 10–15 см.",
    accessibilityLabel:
      "Штрихкод не виден. Поместите полоски внутрь рамки, держите телефон в 10–15 сантиметрах.",
  },
  unstable: {
    tone: "warning",
    title: "Держите ровнее",
    hint: "Код виден, но читается не целиком. Поднесите ближе и не наклоняйте.",
    accessibilityLabel: "Код виден, но читается не целиком. Поднесите телефон ближе и не наклоняйте его.",
  },
  read: {
    tone: "success",
    title: "Готово, ищем товар",
    hint: "Код прочитан — можно убрать телефон.",
    accessibilityLabel: "Код прочитан. Ищем товар, телефон можно убрать.",
  },
};

type Sight = {
  /** When the camera last saw a code that it couldn't read as a product's. */
  sawAt: number | null;
  now: number;
  lookup: Lookup;
};

export function aimState({ sawAt, now, lookup }: Sight): AimState {
  if (lookup !== "idle") return "read";
  return sawAt !== null && now - sawAt <= AIM_HOLD_MS ? "unstable" : "searching";
}

export function describeAim(state: AimState): AimWording {
  return AIM_WORDING[state];
}

/** The package that was just checked stays in view for a while after the member has come back. */
export function shouldAcceptBarcode(barcode: string, last: HandOff | null, now: number): boolean {
  return last?.barcode !== barcode || now - last.at > SAME_CODE_COOLDOWN_MS;
}

const HELP_HINTS = [
  "Включите фонарик — на блестящей упаковке это чаще всего и мешает.",
  "Протрите упаковку и расправьте плёнку: смятые полоски не читаются.",
  "Приблизьте: мелкий код должен занять рамку целиком.",
];
const MANUAL_HINT = "Код стёрт или заклеен ценником — наберите цифры под полосками вручную.";

type Search = { startedAt: number; now: number; lookup: Lookup };
type ScanHelp = {
  hints: string[];
  /** The form for typing the code in shows by itself. */
  offerManual: boolean;
};

export function scanHelp({ startedAt, now, lookup }: Search): ScanHelp {
  const searchedMs = now - startedAt;
  if (lookup !== "idle" || searchedMs < HELP_AFTER_MS) return { hints: [], offerManual: false };
  const offerManual = searchedMs >= MANUAL_AFTER_MS;
  return { hints: offerManual ? [...HELP_HINTS, MANUAL_HINT] : HELP_HINTS, offerManual };
}

export type ControlCopy = { label: string; accessibilityLabel: string };

export function torchCopy(wanted: boolean): ControlCopy {
  return {
    label: "Фонарик",
    accessibilityLabel: wanted
      ? "Фонарик включён. Нажмите, чтобы выключить"
      : "Фонарик выключен. Нажмите, чтобы включить",
  };
}

export function zoomCopy(step: number, count: number): ControlCopy {
  return {
    label: `Зум ${step + 1}×`,
    accessibilityLabel: `Приближение ${step + 1} из ${count}. Нажмите, чтобы увеличить`,
  };
}
