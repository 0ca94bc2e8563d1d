import { readdirSync, readFileSync, statSync } from "node:fs";
import { extname, join } from "node:path";

import { page, Reply } from "./exchange";

const TYPES: Record<string, string> = {
  ".html": "text/html; charset=utf-8",
  ".js": "text/javascript; charset=utf-8",
  ".css": "text/css; charset=utf-8",
  ".json": "application/json; charset=utf-8",
  ".map": "application/json; charset=utf-8",
  ".png": "image/png",
  ".jpg": "image/jpeg",
  ".svg": "image/svg+xml",
  ".ico": "image/x-icon",
  ".ttf": "font/ttf",
  ".woff2": "font/woff2",
  ".wasm": "application/wasm",
  ".mp3": "audio/mpeg",
  ".wav": "audio/wav",
};

/** The browser build of the app. Only files that the folder was seen to hold are ever read. */
export class AppBuild {
  private files = new Map<string, string>();
  private builtAt = 0;

  constructor(private readonly folder: string) {
    this.look();
  }

  file(path: string): Reply | null {
    this.look();
    const file = this.files.get(path);
    if (file === undefined) return null;
    const headers: Record<string, string> = {
      "Content-Type": TYPES[extname(file).toLowerCase()] ?? "application/octet-stream",
    };
    if (/[.-][0-9a-f]{32}\./.test(path)) headers["Cache-Control"] = "public, max-age=31536000, immutable";
    return new Reply(200, headers, readFileSync(file));
  }

  /** Every address of the app starts with the same page. */
  page(): Reply {
    this.look();
    const index = this.files.get("/index.html");
    if (index === undefined) return page("<p>The browser build is gone: run npm run build:web</p>", 503);
    return page(readFileSync(index, "utf8"));
  }

  /** Lists the folder again after a new build. */
  private look(): void {
    const builtAt = statSync(join(this.folder, "index.html"), { throwIfNoEntry: false })?.mtimeMs ?? 0;
    if (builtAt === this.builtAt) return;
    this.builtAt = builtAt;
    this.files.clear();
    if (builtAt === 0) return;
    const entries = readdirSync(this.folder, { recursive: true, withFileTypes: true });
    this.files = new Map(
      entries
        .filter((entry) => entry.isFile())
        .map((entry) => {
          const file = join(entry.parentPath, entry.name);
          return [file.slice(this.folder.length).replaceAll("\\", "/"), file];
        }),
    );
  }
}
