import type { ChannelCommunity, ChatCreateRequest } from "../records";

export const CHAT_GROUP_TITLE_MAX_LENGTH = 80;
export const CHAT_GROUP_DESCRIPTION_MAX_LENGTH = 300;

/** The form of a new group or channel. */
export type GroupDraft = {
  mode: "group" | "channel";
  title: string;
  /** Channels only. */
  description: string;
  /** Empty for none. */
  communityId: string;
  /** Groups only, in the order they were ticked. */
  memberIds: string[];
};

export type CommunityOption = { id: string; name: string; active: boolean };

export function emptyGroupDraft(): GroupDraft {
  return { mode: "group", title: "", description: "", communityId: "", memberIds: [] };
}

export function toggleMember(memberIds: readonly string[], userId: string): string[] {
  return memberIds.includes(userId) ? memberIds.filter((id) => id !== userId) : [...memberIds, userId];
}

export function isUntitled({ title }: GroupDraft): boolean {
  return !title.trim();
}

/** The first thing that is missing, null when the form can be sent. */
export function validateGroupDraft(form: GroupDraft): string | null {
  const { mode, communityId } = form;
  if (isUntitled(form)) {
    return mode === "channel" ? "У канала должно быть название" : "У группы должно быть название";
  }
  return mode === "channel" && !communityId ? "Выберите общину" : null;
}

export function buildCreateRequest(form: GroupDraft): Exclude<ChatCreateRequest, { kind: "direct" }> {
  const { communityId } = form;
  const title = sentTitle(form.title);
  if (form.mode === "group") {
    return { kind: "group", title, memberIds: [...form.memberIds], ...(communityId && { communityId }) };
  }
  const description = sentDescription(form.description);
  return { kind: "channel", title, communityId, ...(description && { description }) };
}

export function sentTitle(text: string): string {
  return text.trim().slice(0, CHAT_GROUP_TITLE_MAX_LENGTH);
}

export function sentDescription(text: string): string {
  return text.trim().slice(0, CHAT_GROUP_DESCRIPTION_MAX_LENGTH);
}

export function communityOptions(communities: readonly ChannelCommunity[]): CommunityOption[] {
  return communities.map(({ community: { id, name, status } }) => ({
    id,
    name,
    active: status === "active",
  }));
}

/** Empty when no community is active. */
export function defaultChannelCommunityId(communities: readonly ChannelCommunity[]): string {
  return communityOptions(communities).find(({ active }) => active)?.id ?? "";
}

export function canCreateChannel(communities: readonly ChannelCommunity[]): boolean {
  return communities.length > 0;
}

export function existingChannelsHint(
  communities: readonly ChannelCommunity[],
  communityId: string,
): string | null {
  const channels = communities.find(({ community }) => community.id === communityId)?.channels ?? [];
  if (channels.length === 0) return null;
  const titles = channels.map(({ title }) => `«${title}»`).join(", ");
  return `В этой общине уже есть канал: ${titles}. Второй такой же обычно не нужен.`;
}

export function inactiveCommunityNote(communities: readonly ChannelCommunity[]): string | null {
  return communityOptions(communities).every(({ active }) => active)
    ? null
    : "Община на проверке пока недоступна: беседы в ней всё равно не видны, пока её не подтвердит администрация портала.";
}

/** A group outside any community may bear a community's name by chance. */
export function shouldCheckNameCollision({ mode, title, communityId }: GroupDraft): boolean {
  return mode === "group" && !communityId && title.trim() !== "";
}

/** The name of the community that is called the same. */
export function findNameCollision(items: readonly { name: string }[], title: string): string | null {
  const wanted = comparable(title.trim());
  if (!wanted) return null;
  return items.find(({ name }) => comparable(name.trim()) === wanted)?.name ?? null;
}

export function nameCollisionText(name: string): string {
  return `Название совпадает с общиной «${name}» — но сама по себе группа с ней не свяжется. Привязать её может только администрация этой общины, выбрав общину в поле ниже.`;
}

export function filterPeople<Person extends { name: string }>(
  people: readonly Person[],
  query: string,
): Person[] {
  const wanted = comparable(query.trim());
  return people.filter(({ name }) => comparable(name).includes(wanted));
}

const comparable = (text: string) => text.toLocaleLowerCase("ru");
