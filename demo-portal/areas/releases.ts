import { createHash } from "node:crypto";
import type { ServerResponse } from "node:http";

import type { AppManifest } from "@/self-update/release-manifest";
import { versionCodeOf } from "@/shell/variant/version-code";

import { version } from "../../package.json";
import type { Portal } from "../portal";
import { PORTAL_ORIGIN, Reply } from "../server/exchange";
import { readOneOf } from "../server/input";
import { PortalError } from "../server/portal-error";

/**
 * What is published: the version that runs, none at all, or a newer one. The last four are newer ones as well; their
 * file takes a minute, or isn't the one that the manifest describes.
 */
const RELEASES = ["same", "none", "newer", "slow", "changed", "cut", "oversized"] as const;
export type Release = (typeof RELEASES)[number];

const SIZE = 3 * 1024 * 1024;
const PIECES = 60;
/** The quick ones take as long as a good line would, so that there is something to see. */
const PAUSE_MS = { quick: 20, slow: 1000 };

const publishedFile = () => {
  const bytes = Buffer.alloc(SIZE);
  for (let index = 0; index < SIZE; index += 4)
    bytes.writeUInt32LE(Math.imul(index, 2654435761) >>> 0, index);
  return bytes;
};

function sentFile(release: string): Buffer {
  const file = publishedFile();
  if (release === "cut") return file.subarray(0, SIZE / 2);
  if (release === "oversized") return Buffer.concat([file, Buffer.alloc(1)]);
  if (release === "changed") file.writeUInt8(file.readUInt8(SIZE / 2) ^ 1, SIZE / 2);
  return file;
}

/** Where apps find their own updates. Both addresses are open to everyone. */
export function releasesArea(portal: Portal, first: Release = "same"): void {
  let published = first;
  portal.onSeed(() => {
    published = first;
  });
  portal.forces.set("release", (value) => {
    published = readOneOf(value, "release", RELEASES);
  });

  portal.routes.guest("GET /notifications/app-release/{line}/latest.json", () => {
    if (published === "none") throw new PortalError(404, "Версий пока нет");
    return manifestOf(published);
  });

  portal.routes.page("GET /releases/{release}/talinkora.apk", (exchange) => {
    const release = exchange.param("release");
    const pauseMs = release === "slow" ? PAUSE_MS.slow : PAUSE_MS.quick;
    return new Reply(200, {}, (response) => sendSlowly(response, sentFile(release), pauseMs));
  });
}

function manifestOf(release: Release): AppManifest {
  const [major = "1", minor = "0"] = version.split(".");
  const versionName = release === "same" ? version : `${major}.${Number(minor) + 1}.0`;
  return {
    versionName,
    versionCode: versionCodeOf(versionName),
    sizeBytes: SIZE,
    sha256: createHash("sha256").update(publishedFile()).digest("hex"),
    url: `${PORTAL_ORIGIN}/releases/${release}/talinkora.apk`,
    commit: "0000000",
    builtAt: "2026-03-02T09:00:00Z",
    minAndroid: "7.0",
  };
}

/** Piece by piece, as long as somebody takes them. */
function sendSlowly(response: ServerResponse, file: Buffer, pauseMs: number): void {
  response.writeHead(200, {
    "Content-Type": "application/vnd.android.package-archive",
    "Content-Length": file.length,
  });
  const pieceSize = Math.ceil(file.length / PIECES);
  const sendFrom = (start: number) => {
    if (response.destroyed) return;
    const end = start + pieceSize;
    response.write(file.subarray(start, end));
    if (end >= file.length) response.end();
    else setTimeout(sendFrom, pauseMs, end);
  };
  sendFrom(0);
}
