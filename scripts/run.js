/**
 * `node scripts/run.js NAME …` runs scripts/NAME.ts, on a fresh checkout too: it first installs whatever the
 * lock file names and node_modules lacks. Until then only Node itself can be counted on.
 */
const { installPackages } = require("./install-packages");

const [name] = process.argv.splice(2, 1);

process.chdir(require("node:path").dirname(__dirname));
installPackages();
import("tsx").then(() => import(`./${name}.ts`));
