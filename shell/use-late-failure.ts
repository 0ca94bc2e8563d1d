import { useEffect, useRef, type RefObject } from "react";

import { showAlert } from "./alert";
import { FormerMemberError } from "./api/api-client";
import { screenErrorText } from "./api/error-text";

/**
 * For what a member has sent and then left: nobody would read on the closed screen that it failed, so an alert says
 * it. Tells whether it did; while the screen is open, that has words of its own.
 */
export function useLateFailure(title: string): (failure: unknown, message: string) => boolean {
  const isOpen = useIsOpen();
  return (failure, message) => !isOpen.current && tellFailure(title, failure, message);
}

/**
 * Waits for an action's request. Gives what its screen says of a failure, null when it succeeded; `source` is the
 * screen's name in the log. After the screen was left, an alert says it.
 */
export function useFailureText(
  source: string,
): (request: Promise<unknown>, fallback: string) => Promise<string | null> {
  const isOpen = useIsOpen();
  return (request, fallback) =>
    request.then(
      () => null,
      (failure: unknown) => {
        const message = screenErrorText(source, failure, fallback);
        if (!isOpen.current) tellFailure(fallback, failure, message);
        return message;
      },
    );
}

function useIsOpen(): RefObject<boolean> {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);
  return isOpen;
}

/** For what failed where no screen tells of it. Whoever has signed in since hears nothing, which the result tells. */
export function tellFailure(title: string, failure: unknown, message: string): boolean {
  if (failure instanceof FormerMemberError) return false;
  showAlert({ title, message });
  return true;
}
