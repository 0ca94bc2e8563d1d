let activeConversation: string | null = null;

/** The conversation whose room is on screen, or null: its notifications stay silent. */
export function setActiveConversation(id: string | null): void {
  activeConversation = id;
}

export function isConversationOpen(id: string): boolean {
  return activeConversation === id;
}
