import { useEffect, useState } from "react";

import { DOUBLE_PRESS_MS } from "./double-press";

/** The value as it was before it changed, for as long as a press may still be the second half of a double one. */
export function useSettled<Value>(value: Value): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [value]);
  return settled;
}
