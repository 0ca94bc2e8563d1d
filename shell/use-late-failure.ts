import { useEffect, useRef } from "react";

import { FormerMemberError } from "./api/api-client";

import { showAlert } from "@/platform/alert";

/**
 * For what a member has sent and then left: nobody would read on the closed screen that it failed, so an alert says
 * it. Tells whether it did; while the screen is open, that has words of its own.
 */
export function useLateFailure(title: string): (failure: unknown, message: string) => boolean {
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);
  return (failure, message) => !isOpen.current && tellFailure(title, failure, message);
}

/** For what failed where no screen tells of it. Whoever has signed in since hears nothing, which the result tells. */
export function tellFailure(title: string, failure: unknown, message: string): boolean {
  if (failure instanceof FormerMemberError) return false;
  showAlert({ title, message });
  return true;
}
