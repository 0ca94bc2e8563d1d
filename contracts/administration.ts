import { isOneOf } from "./option-list";

export const ADMIN_SERVICE_SLUGS = [
  "auth",
  "union",
  "chat",
  "market",
  "motivation",
  "library",
  "notices",
  "vacancies",
  "astro",
  "pothika",
  "music",
  "assistant",
  "wellness",
  "travel",
  "blog",
] as const;

export interface PortalAccount {
  /** "admin" and "service-admin" are privileged, any other role is an ordinary member. */
  role: string;
  /** The services that a "service-admin" looks after. */
  adminServices?: readonly string[] | null;
}

export function isPortalAdmin(account: PortalAccount): boolean {
  return account.role === "admin" || account.role === "service-admin";
}

export function isPortalStaff(role: string): boolean {
  return role === "admin";
}

export function canAdminService(account: PortalAccount, slug: string): boolean {
  if (account.role === "admin") return true;
  return account.role === "service-admin" && isOneOf(account.adminServices ?? [], slug);
}

/** The name on a service's card. */
export function serviceCardName(service: { name: string; nameEn?: string | null }, locale: string): string {
  return (locale === "en" && service.nameEn?.trim()) || service.name;
}

export const BROADCAST_TITLE_MAX_LENGTH = 120;
export const BROADCAST_BODY_MAX_LENGTH = 1000;

/** The shortest reason for hiding a matchmaking profile. */
export const UNION_ADMIN_HIDE_REASON_MIN_LENGTH = 5;

/** What the administrators' audit log records. */
export const ADMIN_AUDIT_ACTIONS = [
  "user.role-changed",
  "user.services-changed",
  "user.stage-changed",
  "user.blocked",
  "user.unblocked",
  "user.deleted",
  "user.purged",
  "user.restored",
  "user.profile-edited",
  "user.photo-verified",
  "user.photo-unverified",
  "user.avatar-removed",
  "user.subscription-changed",
  "billing.mode-changed",
  "catalog.service-created",
  "catalog.service-updated",
  "report.resolved",
  "verification.decided",
  "community.decided",
  "broadcast.sent",
  "broadcast.cancelled",
  "market.report-resolved",
  "market.listing-hidden",
  "notices.report-resolved",
  "notices.notice-deleted",
  "union.profile-hidden",
  "union.profile-restored",
  "union.showcase-blocked",
  "union.showcase-unblocked",
  "union.chat-viewed",
  "chat.transcript-viewed",
  "library.category-merged",
  "library.entry-removed",
  "library.entry-restored",
  "library.author-lineage-applied",
  "library.file-added",
  "library.file-removed",
  "pothika.book-updated",
  "pothika.author-created",
  "pothika.author-updated",
  "pothika.book-created",
  "pothika.book-published",
  "blog.feed-approved",
  "blog.feed-rejected",
  "pothika.file-added",
  "pothika.file-removed",
  "contacts.tag-created",
  "contacts.tag-updated",
  "contacts.tag-deleted",
  "contacts.profile-hidden",
  "contacts.profile-restored",
  "platform.registration-changed",
  "auth.provider-changed",
  "astro.generation-resumed",
  "assistant.settings-changed",
  "assistant.generation-resumed",
  "rewards.entry-revoked",
  "rewards.settings-changed",
] as const;
