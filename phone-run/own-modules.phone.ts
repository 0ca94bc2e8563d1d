import assert from "node:assert/strict";
import { readdirSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { test } from "node:test";

import { CallInterface, ownModules } from "./own-modules";

const kotlin = readdirSync("modules", { recursive: true, encoding: "utf8" })
  .filter((file) => file.endsWith("Module.kt"))
  .map((file) => readFileSync(join("modules", file), "utf8"));

for (const [name, members] of Object.entries(ownModules(new CallInterface()))) {
  test(`${name} has on the phone what its stand-in offers`, () => {
    const code = kotlin.find((text) => text.includes(`Name("${name}")`)) ?? "";
    assert.deepEqual(
      Object.keys(members).filter((member) => !code.includes(`Function("${member}")`)),
      [],
    );
  });
}
