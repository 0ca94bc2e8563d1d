import { demoBuild } from "./app-build";
import { requireChromium } from "./chromium";
import { browserTests, runAlone } from "./test-runs";

void runAlone(browserTests, () => Promise.all([demoBuild(), requireChromium()]));
