/*
 * Checks how often a row is drawn while the shared map of rings changes around it. The plain row
 * is replaced by a mock that notes the ring of each draw, and a real store carries the changes.
 */
import { act, render } from "@testing-library/react-native";

import { conversationOf, IVAN } from "../fake-records";
import { ConversationRowWithStatuses } from "./conversation-row-with-statuses";

import { ChatsStatusesContext, type SharedChatsStatuses } from "@/people/statuses/chats-statuses";
import { fakeStatusApi } from "@/people/statuses/fake-statuses";
import type { StatusRings } from "@/people/statuses/statuses-api";
import { createStore } from "@/shell/store";
import type { StatusRingCounts } from "@/shell/ui/ring-arcs";

/**
 * Jest lifts the mock below above the imports, and lets its factory use an outer variable only if
 * the name starts with "mock".
 */
const mockDrawn = jest.fn();
jest.mock("./conversation-row", () => ({
  ConversationRow: ({ ring }: { ring: StatusRingCounts | null }) => {
    mockDrawn(ring);
    return null;
  },
}));

test("a row is drawn again for its own ring alone", () => {
  const rings = createStore<StatusRings>(new Map());
  const shared: SharedChatsStatuses = {
    statusApi: fakeStatusApi(),
    rings: { ...rings, follow: jest.fn(), load: jest.fn() },
    reloadKey: createStore(0),
    reload: jest.fn(),
    openUser: jest.fn(),
  };
  const conversation = conversationOf({ companion: { ...IVAN, lastSeenAt: null } });
  render(
    <ChatsStatusesContext value={shared}>
      <ConversationRowWithStatuses conversation={conversation} onPress={jest.fn()} />
    </ChatsStatusesContext>,
  );
  const ofIvan = { total: 2, unseen: 1 };
  // Someone else's ring comes first: the companion's is still null, so nothing may be drawn.
  act(() => rings.set(new Map([["мария", ofIvan]])));
  act(() => rings.set(new Map([["ivan", ofIvan]])));
  act(() =>
    rings.set(
      new Map([
        ["ivan", ofIvan],
        ["мария", { total: 1, unseen: 0 }],
      ]),
    ),
  );
  // Three changes, but two draws: the first with null, the second with the companion's ring. The
  // last change puts the same object under the companion's id, so it adds none.
  expect(mockDrawn.mock.calls).toEqual([[null], [ofIvan]]);
});
