import { buildProviderRows } from "@/account/identities";
import { createIdentitiesApi } from "@/account/identities-api";
import { createInboxApi } from "@/account/notifications/inbox-api";
import { buildInboxSections, formatWhen } from "@/account/notifications/inbox-rules";
import { cardAccessibilityLabel } from "@/account/notifications/inbox-texts";
import { createChatApi } from "@/chat/chat-api";
import {
  conversationA11yLabel,
  formatChatDivider,
  formatChatStamp,
  isNewDay,
  previewOf,
  readonlyNotice,
} from "@/chat/chat-formatting";
import { sortConversations } from "@/chat/conversation-list";
import {
  ANNA,
  conversationOf,
  FULL_CONVERSATION,
  FULL_MESSAGE,
  IVAN,
  messageAt,
  timeAt,
} from "@/chat/fake-records";
import { sortMembers } from "@/chat/groups/conversation-members";
import { isOnline } from "@/chat/presence";
import type { ChatConversation, ChatMessage } from "@/chat/records";
import { messageActionFlags } from "@/chat/room/message-actions";
import { replyQuoteOf } from "@/chat/room/room-messages";
import { createConferenceApi } from "@/group-calls/conferences/conference-api";
import { conferencePanelView } from "@/group-calls/conferences/conference-panel-view";
import { conferenceScreenStep, conferenceSeatsLine } from "@/group-calls/conferences/conference-rules";
import { createCommunitiesApi } from "@/people/communities/communities-api";
import { membershipMeta } from "@/people/communities/community-labels";
import { communityRoute, sortMemberships } from "@/people/communities/community-memberships";
import { contactDetails } from "@/people/contact-details";
import { CONTACTS_REQUEST_STATUS_LABELS } from "@/people/contact-requests";
import { createPeopleApi } from "@/people/people-api";
import { personLine, personPlace } from "@/people/person-card";
import { createServicesApi, serviceTarget, visibleServices } from "@/services/portal-services";
import { pinnableServices } from "@/services/quick-pins";
import { createSupportApi } from "@/services/support/support-api";
import {
  describeTicket,
  describeTicketRow,
  formatTicketTime,
  messageAuthor,
} from "@/services/support/support-tickets";
import type { ApiClient } from "@/shell/api/api-client";
import { apiAnswering } from "@/shell/api/fake-api";
import { spoiltCopies, withValue } from "@/shell/api/fake-spoilt-answers";
import { formatTime } from "@/shell/text/calendar";

const service = {
  id: 1,
  slug: "music",
  name: "Музыка",
  url: "/music",
  status: "active",
  description: "Киртаны",
  category: "culture",
};
const item = {
  id: "i1",
  title: "Задача",
  body: "Готово",
  category: "work",
  mark: "done",
  url: "/work",
  createdAt: timeAt(1),
  readAt: null,
};

const community = {
  id: "o1",
  name: "Минская ятра",
  kind: "temple",
  city: "Минск",
  isVerified: true,
  role: "owner",
  isPrimary: true,
};

const contactRequest = {
  id: "r1",
  direction: "incoming",
  status: "accepted",
  user: { userId: "ivan", name: IVAN.name, avatarUrl: "/ivan.png", headline: "Мриданга", city: "Минск" },
  message: "Давайте знакомиться",
  createdAt: timeAt(1),
  respondedAt: timeAt(2),
  contacts: { messengers: { telegram: "@ivan" }, socialLinks: { vk: "ivan" } },
};

const ticket = {
  id: "t1",
  number: 104,
  subject: "Вход",
  status: "open",
  category: "account",
  createdAt: timeAt(1),
  lastMessageAt: timeAt(2),
  firstResponseAt: timeAt(2),
};
const answer = { id: "m1", authorType: "admin", authorName: "Светлана", body: "Ответ", createdAt: timeAt(2) };

const seats = { callLive: true, maxParticipants: 4, seatsTaken: 2 };

type Case = {
  good: object;
  /** The record that the app reads, and what screens make of it. */
  read: (api: ApiClient) => Promise<{ record: object; shown: unknown }>;
  /** What goes with a field that it can't do without; "" is the whole answer. */
  costs: Record<string, string>;
};

const showConversation = (shown: ChatConversation) => [
  conversationA11yLabel(shown, isOnline(shown.companion?.lastSeenAt)),
  formatChatStamp(shown.lastMessageAt),
  previewOf(shown),
  readonlyNotice(shown),
];
const showMessage = (shown: ChatMessage, index: number, all: ChatMessage[]) => [
  isNewDay(all[index - 1], shown),
  formatChatDivider(shown.createdAt),
  formatTime(new Date(shown.createdAt)),
  replyQuoteOf(shown),
  messageActionFlags(shown, "anna"),
];

const messageCosts = (path: string) => ({
  [`${path}.id`]: path,
  [`${path}.attachments.0.id`]: `${path}.attachments.0`,
  [`${path}.attachments.0.waveform.0`]: `${path}.attachments.0.waveform`,
  [`${path}.reactions.0.emoji`]: `${path}.reactions.0`,
});

const contactRequestCosts = (path: string) =>
  Object.fromEntries(
    ["id", "direction", "status", "user", "user.userId", "createdAt"].map((field) => [
      `${path}.${field}`,
      path,
    ]),
  );

const cases: Record<string, Case> = {
  "the list of conversations": {
    good: { conversations: [FULL_CONVERSATION, conversationOf({ id: "c2" })], requestsCount: 2 },
    async read(api) {
      const record = await createChatApi(api).list();
      return { record, shown: sortConversations(record.conversations).map(showConversation) };
    },
    costs: {
      conversations: "",
      "conversations.0.id": "conversations.0",
      "conversations.0.companion.id": "conversations.0.companion",
      ...messageCosts("conversations.0.lastMessage"),
    },
  },
  "a room": {
    good: {
      ...FULL_CONVERSATION,
      members: [
        { user: ANNA, role: "owner", joinedAt: timeAt(0) },
        { user: IVAN, role: "member", joinedAt: timeAt(0) },
      ],
      messages: [FULL_MESSAGE, messageAt(4)],
      hasMore: true,
    },
    async read(api) {
      const record = await createChatApi(api).detail("c1");
      const { members, messages } = record;
      return {
        record,
        shown: [showConversation(record), messages.map(showMessage), sortMembers(members ?? [])],
      };
    },
    costs: {
      id: "",
      messages: "",
      "companion.id": "companion",
      "members.0.user": "members.0",
      "members.0.user.id": "members.0",
      "messages.0.createdAt": "messages.0",
      ...messageCosts("messages.0"),
      ...messageCosts("lastMessage"),
    },
  },
  "the services": {
    good: [service, { ...service, id: 2, slug: "blog" }],
    async read(api) {
      const record = await createServicesApi(api).list();
      const shown = [visibleServices(record).map((entry) => serviceTarget(entry)), pinnableServices(record)];
      return { record, shown };
    },
    costs: { "0.slug": "0" },
  },
  "the notifications": {
    good: { items: [item, { ...item, id: "i2", readAt: timeAt(2) }], nextCursor: "c", unreadCount: 1 },
    async read(api) {
      const record = await createInboxApi(api).inbox();
      const now = new Date(timeAt(9));
      const cards = record.items.map((entry) =>
        cardAccessibilityLabel({ ...entry, when: formatWhen(entry.createdAt, now), unread: !entry.readAt }),
      );
      return { record, shown: [cards, buildInboxSections(record.items, now)] };
    },
    costs: { items: "", "items.0.id": "items.0" },
  },
  "the ways to sign in": {
    good: {
      identities: [
        { provider: "google", canUnlink: true },
        { provider: "telegram", canUnlink: true },
      ],
      placeholderEmail: true,
    },
    async read(api) {
      const record = await createIdentitiesApi(api).list();
      return { record, shown: buildProviderRows(record) };
    },
    costs: { identities: "", "identities.0.provider": "identities.0" },
  },
  "the support tickets": {
    good: { items: [ticket, { ...ticket, id: "t2" }], openCount: 2 },
    async read(api) {
      const record = await createSupportApi(api).listMine();
      return { record, shown: record.items.map((each) => describeTicketRow(each)) };
    },
    costs: { items: "", "items.0.id": "items.0", "items.0.number": "items.0" },
  },
  "a support ticket": {
    good: { ...ticket, messages: [answer, { ...answer, id: "m2" }] },
    async read(api) {
      const record = await createSupportApi(api).get("t1");
      const texts = record.messages.map((each) => [messageAuthor(each), formatTicketTime(each.createdAt)]);
      return { record, shown: [describeTicket(record), texts] };
    },
    costs: { id: "", number: "", messages: "", "messages.0.id": "messages.0" },
  },
  "my communities": {
    good: {
      memberships: [community, { ...community, id: "o2" }],
      pending: [{ ...community, role: "member" }],
    },
    async read(api) {
      const record = await createCommunitiesApi(api).mine();
      const shown = [...sortMemberships(record.memberships), ...record.pending].map((each) => [
        each.name,
        membershipMeta(each),
        communityRoute(each),
      ]);
      return { record, shown };
    },
    costs: {
      memberships: "",
      "memberships.0.id": "memberships.0",
      "memberships.0.name": "memberships.0",
      "pending.0.id": "pending.0",
      "pending.0.name": "pending.0",
    },
  },
  "the people directory": {
    good: {
      items: [
        { ...contactRequest.user, country: "Беларусь", isVerifiedDevotee: true, isPhotoVerified: true },
        { userId: "anna", name: "Анна", statusLine: "Пеку хлеб" },
      ],
      page: 1,
      hasMore: true,
    },
    async read(api) {
      const record = await createPeopleApi(api).search({});
      return { record, shown: record.items.map((card) => [card.name, personLine(card), personPlace(card)]) };
    },
    costs: { items: "", "items.0.userId": "items.0" },
  },
  "contact requests": {
    good: {
      remainingToday: 2,
      incoming: [contactRequest, { ...contactRequest, id: "r2" }],
      outgoing: [{ ...contactRequest, id: "r3", direction: "outgoing" }],
    },
    async read(api) {
      const record = await createPeopleApi(api).requests();
      const shown = [...record.incoming, ...record.outgoing].map((request) => [
        request.user.name,
        CONTACTS_REQUEST_STATUS_LABELS[request.status],
        formatChatStamp(request.respondedAt),
        contactDetails(request.contacts ?? {}),
      ]);
      return { record, shown };
    },
    costs: {
      incoming: "",
      outgoing: "",
      ...contactRequestCosts("incoming.0"),
      ...contactRequestCosts("outgoing.0"),
    },
  },
  "an invitation to a conference": {
    good: { title: "Встреча", host: { name: IVAN.name }, denial: "Мест нет", alreadyMember: true, ...seats },
    async read(api) {
      const record = await createConferenceApi(api).invite("t");
      const step = conferenceScreenStep({ signedIn: true, invite: record, error: null });
      return { record, shown: [record.title, record.host.name, step, conferenceSeatsLine(record)] };
    },
    costs: {},
  },
  "a conference": {
    good: {
      url: "https://talinkora.test/j/t",
      conversationId: "c1",
      state: "revoked",
      expiresAt: timeAt(9),
      canManage: true,
      ...seats,
    },
    async read(api) {
      const record = await createConferenceApi(api).room("c1");
      return { record, shown: [conferencePanelView(record), conferenceSeatsLine(record)] };
    },
    costs: { url: "", conversationId: "" },
  },
};

beforeEach(() => jest.spyOn(console, "warn").mockImplementation());

test.each(Object.entries(cases))(
  "%s: a spoilt field costs no more than it must",
  async (_name, { good, read, costs }) => {
    const whole = await read(apiAnswering(good));
    expect(whole.record).toMatchObject(good);
    for (const { path, value, copy } of spoiltCopies(good)) {
      const spoilt = `${path} is ${JSON.stringify(value) ?? "missing"}`;
      const lost = costs[path] ?? path;
      const answer = await read(apiAnswering(copy)).catch(() => null);
      if (lost === "") {
        expect([spoilt, answer]).toEqual([spoilt, null]);
        continue;
      }
      // A lost entry is gone already; a field has some other value now.
      const rest = /\d$/.test(lost) ? answer?.record : withValue(answer?.record, lost, undefined);
      expect([spoilt, rest]).toEqual([spoilt, withValue(whole.record, lost, undefined)]);
      expect(JSON.stringify([spoilt, answer?.shown])).not.toMatch(/NaN|undefined|\[object/);
    }
  },
);
