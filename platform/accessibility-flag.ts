import { useEffect, useState } from "react";
import { AccessibilityInfo } from "react-native";

const QUESTIONS = {
  reduceMotionChanged: () => AccessibilityInfo.isReduceMotionEnabled(),
  screenReaderChanged: () => AccessibilityInfo.isScreenReaderEnabled(),
};

/** A setting of the system by the event of its change; false until the system has answered. */
export function useAccessibilityFlag(event: keyof typeof QUESTIONS): boolean {
  const [on, setOn] = useState(false);
  useEffect(() => {
    let current = true;
    QUESTIONS[event]().then(
      (value) => current && setOn(value),
      () => undefined,
    );
    const subscription = AccessibilityInfo.addEventListener(event, setOn);
    return () => {
      current = false;
      subscription.remove();
    };
  }, [event]);
  return on;
}
