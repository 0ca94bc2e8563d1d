import { demoBuild } from "./app-build";
import { requireChromium } from "./chromium";
import { runAlone, runBrowserTests } from "./test-runs";

void runAlone(Promise.all([demoBuild(), requireChromium()]), runBrowserTests);
