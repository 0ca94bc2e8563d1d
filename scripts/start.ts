import { demoBuild } from "./app-build";

/** The demo portal takes the flags from here on: `npm start -- --port 4100`. */
async function start(): Promise<void> {
  await demoBuild();
  await import("@/demo-portal/main");
}

start().catch((error: unknown) => {
  console.error(error instanceof Error ? error.message : error);
  process.exitCode = 1;
});
