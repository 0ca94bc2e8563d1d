/*
 * Hands the phone tests and their build to runAlone.
 */
import { phoneBuild } from "./app-build";
import { phoneTests, runAlone } from "./test-runs";

void runAlone(phoneTests, phoneBuild);
