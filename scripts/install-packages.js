/**
 * Brings node_modules in line with the lock file, and does nothing when they already agree. It
 * uses Node's built-in modules only, because it has to work before any package is installed. Any
 * failure ends the process.
 */
const { spawnSync } = require("node:child_process");
const { existsSync, readFileSync } = require("node:fs");
const { isDeepStrictEqual } = require("node:util");

const readJson = (path) => JSON.parse(readFileSync(path, "utf8"));

/** What npm has in node_modules against what the lock file asks for. */
function isUpToDate() {
  if (!existsSync("node_modules/.package-lock.json")) return false;
  const wanted = readJson("package-lock.json").packages;
  const installed = readJson("node_modules/.package-lock.json").packages;
  const project = readJson("package.json");
  // The lock file's entry "" is the project itself. Comparing it with package.json notices a
  // dependency that was edited there while the lock file stayed as it was.
  return (
    ["dependencies", "devDependencies"].every((kind) => isDeepStrictEqual(wanted[""][kind], project[kind])) &&
    Object.entries(wanted).every(
      // Packages for other machines are listed as optional and stay away.
      ([path, { optional, version }]) => path === "" || optional || installed[path]?.version === version,
    )
  );
}

exports.installPackages = function installPackages() {
  const [major, minor] = process.versions.node.split(".").map(Number);
  if (major < 20 || (major === 20 && minor < 19)) {
    fail(`Talinkora needs Node.js 20.19 or newer; this is ${process.versions.node}.`);
  }
  if (isUpToDate()) return;
  console.log("Installing packages…");
  // "ci" would delete an existing node_modules first; "install" changes only what differs.
  const command = existsSync("node_modules") ? "install" : "ci";
  const { status } = spawnSync("npm", [command, "--no-fund", "--no-audit"], {
    stdio: ["ignore", "inherit", "inherit"],
    shell: process.platform === "win32",
  });
  // The status is null when npm could not be started or was killed, which counts as failure too.
  if (status !== 0) fail(`npm ${command} failed; its message stands above.`);
};

function fail(message) {
  console.error(message);
  process.exit(1);
}
