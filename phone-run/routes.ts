import { readdirSync } from "node:fs";
import { sep } from "node:path";

import { SEEDED_TOKENS } from "@/demo-portal/areas/conferences/seeded-links";

/** What the demo portal has for the addresses that need something. */
const EXAMPLES: Readonly<Record<string, string>> = {
  "/blog/authors/[id]": "ivan",
  "/blog/post/[id]": "walk",
  "/call/[id]": "call-1",
  "/chat/[id]": "anna-ivan",
  "/chat/members/[id]": "festival",
  "/communities/[id]": "lotus",
  "/conference/[id]": "thursday",
  "/group-call/[id]": "thursday",
  "/j/[token]": SEEDED_TOKENS.evening ?? "",
  "/music/audiobooks/[slug]": "road-home",
  "/people/[id]": "ivan",
  "/support/[id]": "ticket-104",
  "/union/report/[id]": "member-5",
  "/union/users/[id]": "member-5",
  "/wellness/label/[barcode]": "4600000000015",
  "/wellness/result/[barcode]": "4600000000015",
  "/work/boards/[id]": "festival-board",
  "/work/join/[token]": "festival-invitation",
  "/work/spaces/[id]": "festival",
  "/work/tasks/[id]": "transport",
};

/** Every screen by the name of its file in `app/`. */
export function everyRoute(): string[] {
  return readdirSync("app", { recursive: true, encoding: "utf8" })
    .filter((file) => file.endsWith(".tsx") && !/\.web\.tsx$|(^|\W)[_+][^/\\]*$/.test(file))
    .map((file) => file.slice(0, -".tsx".length).replaceAll(sep, "/"))
    .sort();
}

export function addressOf(name: string): string {
  const path = `/${name}`.replace(/\/\([^)]+\)/g, "").replace(/\/index$/, "") || "/";
  if (!path.includes("[")) return path;
  const example = EXAMPLES[path];
  if (!example) throw new Error(`phone-run/routes.ts has no example for the screen app/${name}.tsx`);
  return path.replace(/\[\w+\]/, encodeURIComponent(example));
}
