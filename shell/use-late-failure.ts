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
  return (failure, message) => {
    const isLate = !isOpen.current && !(failure instanceof FormerMemberError);
    if (isLate) showAlert({ title, message });
    return isLate;
  };
}
