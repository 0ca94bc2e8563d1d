import { phoneBuild } from "./app-build";
import { runAlone, runPhoneTests } from "./test-runs";

void runAlone(phoneBuild(), runPhoneTests);
