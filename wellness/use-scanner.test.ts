/*
 * Checks the scanner hook's timing with fake timers and a focus flag that the tests switch.
 * Readings are fed in directly, and the checks look at the product callback and at the state a
 * screen would show.
 */
import { act, renderHook } from "@testing-library/react-native";

import { useScanner } from "./use-scanner";

/**
 * The mocked hook reads this object on each call, so a changed flag reaches the scanner with its
 * next render.
 */
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocus.focused }));
jest.mock("@/shell/ui/haptics", () => ({ confirmTap: () => undefined }));

const BREAD = { kind: "ean13", text: "4600000000015" } as const;
const CHEESE = { kind: "ean13", text: "4600000000022" } as const;
const PALLET = { kind: "code128", text: "PALLET-77" } as const;

/**
 * Each test gets a fresh, focused scanner. Changing the flag alone renders nothing, so leave and
 * comeBack also rerender.
 */
function open() {
  mockFocus.focused = true;
  const found = jest.fn();
  const { result, rerender } = renderHook(() => useScanner(found));
  return {
    found,
    scanner: result,
    leave() {
      mockFocus.focused = false;
      rerender({});
    },
    comeBack() {
      mockFocus.focused = true;
      rerender({});
    },
  };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

/**
 * Advancing inside act lets state updates made by timers be applied before the next check.
 */
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test("a burst of readings opens one product", () => {
  const { found, scanner } = open();
  // All four calls share one act and so the same rendered callbacks. The first reading has to
  // block the others, typed code included, before any new render.
  act(() => {
    scanner.current.onReading(BREAD);
    scanner.current.onReading(BREAD);
    scanner.current.onReading(CHEESE);
    scanner.current.onTyped("4600000000022");
  });
  expect(found.mock.calls).toEqual([["4600000000015", "barcode"]]);
  expect(scanner.current).toMatchObject({ aim: "read", lookup: "pending" });
});

test("the package that was just checked stays quiet for a while, another one doesn't", () => {
  const { found, scanner, leave, comeBack } = open();
  act(() => scanner.current.onReading(BREAD));
  leave();
  // A reading that arrives while the screen is out of focus must not open anything.
  act(() => scanner.current.onReading(CHEESE));
  // No time passes between the first reading and leaving, so the clock stands at 2500 ms on
  // return. The same code is still quiet then, and 1 ms later it opens again.
  pass(2500);
  comeBack();
  expect(scanner.current).toMatchObject({ aim: "searching", lookup: "idle" });
  act(() => scanner.current.onReading(BREAD));
  expect(found).toHaveBeenCalledTimes(1);
  expect(scanner.current.aim).toBe("searching");
  pass(1);
  act(() => scanner.current.onReading(BREAD));
  expect(found).toHaveBeenCalledTimes(2);

  // CHEESE is read right after BREAD without a wait: the quiet time applies to the code just
  // checked, not to others.
  leave();
  comeBack();
  act(() => scanner.current.onReading(CHEESE));
  expect(found).toHaveBeenLastCalledWith("4600000000022", "barcode");
});

test("a code that is no product's asks for a steadier hand, for a moment", () => {
  const { scanner } = open();
  act(() => scanner.current.onReading(PALLET));
  expect(scanner.current.aim).toBe("unstable");
  // The notice still stands after 500 ms and is gone after 1000 ms.
  pass(500);
  expect(scanner.current.aim).toBe("unstable");
  pass(500);
  expect(scanner.current.aim).toBe("searching");
});

test("help comes when the code won't be read, and begins anew with each visit", () => {
  const { scanner, leave, comeBack } = open();
  // No hints at 7500 ms, three at 8000 ms; at 13000 ms there is a fourth, and manual entry opens.
  // Leaving and coming back clears both.
  pass(7500);
  expect(scanner.current.hints).toHaveLength(0);
  pass(500);
  expect(scanner.current.hints).toHaveLength(3);
  expect(scanner.current.showManual).toBe(false);
  pass(5000);
  expect(scanner.current.hints).toHaveLength(4);
  expect(scanner.current.showManual).toBe(true);
  leave();
  comeBack();
  expect(scanner.current).toMatchObject({ hints: [], showManual: false });
});
