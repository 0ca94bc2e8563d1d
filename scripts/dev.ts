/*
 * Starts the demo portal in this process, then runs Expo as a child that gets the portal's address
 * through its environment. Origins already set in the caller's environment win over the portal's.
 */
import { startPortal } from "@/demo-portal/portal";

import { run } from "./run-command";

/** Flags go to Metro: `npm run dev -- --port 8090`. */
async function dev(): Promise<void> {
  const { origin } = await startPortal({ port: 4000 });
  console.log(`The demo portal runs on ${origin}; the app is where Metro says below.`);
  await run("node_modules/.bin/expo", ["start", ...process.argv.slice(2)], {
    env: {
      APP_API_ORIGIN: origin,
      APP_WEB_ORIGIN: origin,
      ...process.env,
      EXPO_OFFLINE: "1",
      EXPO_NO_TELEMETRY: "1",
    },
    interactive: true,
  });
}

// Exits outright once Expo ends, even if the portal still listens.
dev().then(
  () => process.exit(),
  (error: NodeJS.ErrnoException) => {
    console.error(error.code === "EADDRINUSE" ? "Port 4000 is in use: stop what runs there." : error.message);
    process.exit(1);
  },
);
