/*
 * Runs the code checks, then lets concludeSteps finish.
 */
import { checkCode } from "./code-checks";
import { concludeSteps } from "./steps";

void checkCode().then(concludeSteps);
