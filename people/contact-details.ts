import type { PersonContacts } from "./people-api";

export type ContactDetail = { key: string; label: string; value: string };

type Labels<Group extends keyof PersonContacts> = readonly (readonly [
  key: keyof NonNullable<PersonContacts[Group]>,
  label: string,
])[];

const MESSENGERS: Labels<"messengers"> = [
  ["telegram", "Telegram"],
  ["whatsapp", "WhatsApp"],
  ["mx", "MX"],
  ["phone", "Телефон"],
];

const SOCIAL_LINKS: Labels<"socialLinks"> = [
  ["instagram", "Instagram"],
  ["telegram", "Telegram-канал"],
  ["x", "X"],
  ["facebook", "Facebook"],
  ["linkedin", "LinkedIn"],
  ["vk", "VK"],
  ["tiktok", "TikTok"],
  ["youtube", "YouTube"],
  ["website", "Сайт"],
];

/** The ways to reach a member that they have given. A link that repeats a messenger is left out. */
export function contactDetails({ messengers, socialLinks }: PersonContacts): ContactDetail[] {
  const direct = MESSENGERS.flatMap(([key, label]) => detail(`messenger:${key}`, label, messengers?.[key]));
  const links = SOCIAL_LINKS.flatMap(([key, label]) => detail(`social:${key}`, label, socialLinks?.[key]));
  return [...direct, ...links.filter((link) => direct.every(({ value }) => value !== link.value))];
}

function detail(key: string, label: string, text: string | null | undefined): ContactDetail[] {
  const value = text?.trim();
  return value ? [{ key, label, value }] : [];
}
