import { randomUUID } from "node:crypto";

import type { UnionDecision } from "@/union/records";

import { type StoredMember, verificationOf } from "../../members";
import type { Portal } from "../../portal";
import { readFlag } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import type { Notifications } from "../notifications";
import type { Seeker } from "./matching";
import type { StoredConnection, UnionStore } from "./union-store";

const ANSWERS_AFTER_MS = 2500;

/** What members decide about each other. */
export class Connections {
  private forcedMatch: boolean | null = null;

  constructor(
    private readonly portal: Portal,
    private readonly store: UnionStore,
    private readonly chat: Chat,
    private readonly notifications: Notifications,
  ) {
    portal.onSeed(() => {
      this.forcedMatch = null;
    });
    portal.forces.set("matched", (value) => {
      this.forcedMatch = readFlag(value, "matched");
    });
  }

  /** Says whether it was the second half of a mutual like. */
  swipe(member: StoredMember, other: Seeker, decision: UnionDecision): boolean {
    const { store } = this;
    const [userId, decisions, swipes] = [
      other.member.id,
      store.decisions.of(member.id),
      store.swipes.of(member.id),
    ];
    const last = swipes.at(-1);
    // Sent once more by an app that never got the answer.
    if (last?.userId === userId && last.decision === decision && decisions.get(userId) === decision) {
      return last.matched;
    }
    const before = {
      decision: decisions.get(userId) ?? null,
      connection: store.between(member.id, userId),
    };
    const matched =
      decision === "pass"
        ? this.withdraw(member.id, userId)
        : this.like(member, other, decision === "superlike");
    decisions.set(userId, decision);
    swipes.push({ userId, decision, matched, before, connection: store.between(member.id, userId) });
    return matched;
  }

  /** A like that was answered meanwhile can't be taken back. */
  undoSwipe({ id }: StoredMember): void {
    const { store } = this;
    const swipe = store.swipes.of(id).at(-1);
    if (!swipe) throw new PortalError(409, "Возвращать нечего");
    const { userId, decision, before, connection } = swipe;
    const decisions = store.decisions.of(id);
    const now = store.between(id, userId);
    if (now !== connection && now?.status === "accepted") {
      throw new PortalError(409, "Вам уже ответили, это решение не вернуть");
    }
    store.swipes.of(id).pop();
    if (decisions.get(userId) !== decision) return;
    if (before.decision === null) decisions.delete(userId);
    else decisions.set(userId, before.decision);
    if (connection && connection === now && connection !== before.connection) {
      store.connect(before.connection ?? { ...connection, status: "cancelled" });
    }
  }

  bringBackPassed({ id }: StoredMember): void {
    const decisions = this.store.decisions.of(id);
    for (const [userId, decision] of decisions) if (decision === "pass") decisions.delete(userId);
    const liked = this.store.swipes.of(id).filter(({ decision }) => decision !== "pass");
    this.store.swipes.set(id, liked);
  }

  /** Connects from a card, which no undo of the deck takes back. */
  request(member: StoredMember, other: Seeker): void {
    this.like(member, other, false);
    this.store.decisions.of(member.id).set(other.member.id, "like");
  }

  respond({ id }: StoredMember, connectionId: string, accept: boolean): void {
    const connection = this.store
      .connectionsOf(id)
      .find((candidate) => candidate.id === connectionId && candidate.toId === id);
    if (!connection) throw new PortalError(404, "Такого запроса нет");
    if (connection.status !== "pending") {
      throw new PortalError(409, "На этот запрос уже ответили или его отозвали");
    }
    if (accept) this.accept(connection);
    else this.store.connect(answered(connection, "declined"));
    this.store.decisions.of(id).set(connection.fromId, accept ? "like" : "pass");
  }

  private like(member: StoredMember, { member: other, profile }: Seeker, isSuperlike: boolean): boolean {
    const { store } = this;
    if (this.forcedMatch === true && store.between(member.id, other.id)?.status !== "accepted") {
      store.connect(newConnection(other.id, member.id));
    }
    const known = store.between(member.id, other.id);
    if (known?.status === "accepted") return false;
    if (known?.status === "pending" && known.toId === member.id && this.forcedMatch !== false) {
      this.forcedMatch = null;
      this.accept(known);
      return true;
    }
    this.forcedMatch = null;
    if (known?.status === "pending" && known.isSuperlike === isSuperlike && known.fromId === member.id) {
      return false;
    }
    if (profile.requestsFromVerifiedOnly && !verificationOf(member).isVerifiedDevotee) {
      throw new PortalError(403, "Этот участник принимает запросы только от подтверждённых участников.");
    }
    const connection = newConnection(member.id, other.id, {
      isSuperlike,
      arrives: profile.contactMode === "requests",
    });
    store.connect(connection);
    if (connection.arrives) {
      const body = isSuperlike ? "Вы очень понравились: это суперлайк" : "Хочет с вами познакомиться";
      this.tell(other.id, member.id, body, "/union/likes");
    }
    if (this.chat.store.isAlone(other.id)) this.answerLater(connection);
    return false;
  }

  /** A pass in place of a like. */
  private withdraw(userId: string, otherId: string): false {
    const known = this.store.between(userId, otherId);
    if (known?.status === "pending" && known.fromId === userId) {
      this.store.connect({ ...known, status: "cancelled" });
    }
    return false;
  }

  private accept(connection: StoredConnection): void {
    const { fromId, toId } = connection;
    this.store.connect(answered(connection, "accepted"));
    this.chat.acquaint(fromId, toId);
    this.tell(fromId, toId, "Ваш интерес взаимен. Напишите первыми!", "/union/connections");
  }

  private answerLater(connection: StoredConnection): void {
    this.portal.later(ANSWERS_AFTER_MS, () => {
      const { fromId, toId } = connection;
      if (this.store.between(fromId, toId) !== connection || !this.chat.store.isAlone(toId)) return;
      this.accept(connection);
      this.store.decisions.of(toId).set(fromId, "like");
    });
  }

  private tell(userId: string, aboutId: string, body: string, url: string): void {
    const title = this.portal.members.ref(aboutId).name;
    this.notifications.notify(userId, { title, body, category: "connections", url });
  }
}

export function newConnection(
  fromId: string,
  toId: string,
  fields: Partial<StoredConnection> = {},
): StoredConnection {
  return {
    id: randomUUID(),
    fromId,
    toId,
    status: "pending",
    isSuperlike: false,
    message: null,
    createdAt: new Date().toISOString(),
    respondedAt: null,
    arrives: true,
    ...fields,
  };
}

function answered(connection: StoredConnection, status: "accepted" | "declined"): StoredConnection {
  return { ...connection, status, respondedAt: new Date().toISOString() };
}
