// The phone has all screens at hand, and a process woken by a push or a call needs none.
export {};
