/*
 * Starts the demo portal from the command line: main reads the flags, waits for startPortal, then
 * prints the address and some hints for trying it out. Unusable flags, an app folder without a
 * build and a taken port become a StartError, of which only the message is printed. Other errors
 * are printed whole, and both kinds set exit code 1.
 */
import { existsSync } from "node:fs";
import { networkInterfaces } from "node:os";
import { join } from "node:path";
import { parseArgs } from "node:util";

import { type PortalOptions, startPortal } from "./portal";

const USAGE =
  "Flags: --port 4000, --host 127.0.0.1, --members N, --messages N, --app dist/web (or none: the API alone)";

class StartError extends Error {}

async function main(): Promise<void> {
  const options = readFlags(process.argv.slice(2));
  const { origin } = await startPortal(options).catch((error: NodeJS.ErrnoException) => {
    // Just the taken port is reworded; other failures go on as they are and keep their stack.
    if (error.code !== "EADDRINUSE") throw error;
    throw new StartError(
      `Port ${options.port} is in use. Stop what runs there or choose another with --port.`,
    );
  });
  console.log(`The demo portal runs on ${origin}`);
  if (options.host === "0.0.0.0") {
    for (const address of networkAddresses())
      console.log(`  from a phone: http://${address}:${options.port}`);
  }
  console.log(
    "Sign in as Анна, and in a private browser window as Иван: they can write and call each other.",
  );
  console.log("Надежда answers by herself, also calls: she sends back what she hears and sees.");
  console.log("She comes to whoever sits alone in a group call.");
}

function readFlags(args: string[]): PortalOptions & { port: number } {
  const { values } = parse(args);
  const app = values.app === "none" ? null : values.app;
  // Runs before the portal starts. "none" has become null by now and skips the check.
  if (app !== null && !existsSync(join(app, "index.html"))) {
    throw new StartError(`There is no browser build in ${app}. Make one with npm run build:web.`);
  }
  return {
    port: readCount("port", values.port, 65_535),
    host: values.host,
    members: readCount("members", values.members, 10_000),
    messages: readCount("messages", values.messages, 100_000),
    app,
    release: "newer",
  };
}

function parse(args: string[]) {
  try {
    return parseArgs({
      args,
      options: {
        port: { type: "string", default: "4000" },
        host: { type: "string", default: "127.0.0.1" },
        members: { type: "string", default: "0" },
        messages: { type: "string", default: "0" },
        app: { type: "string", default: join(__dirname, "..", "dist", "web") },
      },
    });
  } catch (error) {
    // Cuts the message of parseArgs at its first full stop or line break, so that the usage text
    // can follow as a sentence of its own.
    const reason = error instanceof Error ? error.message.split(/[.\n]/)[0] : "Unknown flag";
    throw new StartError(`${reason}. ${USAGE}`);
  }
}

function readCount(flag: string, text: string, most: number): number {
  const count = Number(text);
  // Number alone would read an empty text as 0 and "1e3" as 1000; the pattern lets only digits
  // through. The limit itself is allowed: port 65535 passes, 65536 doesn't.
  if (/^\d+$/.test(text) && count <= most) return count;
  throw new StartError(`--${flag} takes a whole number up to ${most}, not ${text}`);
}

function networkAddresses(): string[] {
  return Object.values(networkInterfaces())
    .flatMap((addresses) => addresses ?? [])
    .filter(({ family, internal }) => family === "IPv4" && !internal)
    .map(({ address }) => address);
}

main().catch((error: unknown) => {
  console.error(error instanceof StartError ? error.message : error);
  process.exitCode = 1;
});
