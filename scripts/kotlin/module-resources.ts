/*
 * Reads a native module's XML files, checks that the resources and classes they refer to exist,
 * and writes a Java class R with a constant for each resource. The constants are all 0: they let
 * the code compile but identify nothing.
 */
import { readFileSync, readdirSync } from "node:fs";
import { basename, dirname, join } from "node:path";

type XmlFile = { path: string; text: string };

/**
 * Collects the first group of each match; matchAll throws unless the pattern has the g flag.
 */
const found = (text: string, pattern: RegExp) => [...text.matchAll(pattern)].map(([, name = ""]) => name);

/** The names under which a file's resources are known, such as "string/calls_answer". */
function offeredBy({ path, text }: XmlFile): string[] {
  const folder = basename(dirname(path));
  const ids = found(text, /"@\+(id\/\w+)"/g);
  // Outside values the file itself is the resource: res/layout/call.xml offers "layout/call" and
  // the ids declared in it. A values file offers its entries instead.
  if (folder !== "values") return [`${folder}/${basename(path, ".xml")}`, ...ids];
  return ["string", "color", "style"].flatMap((kind) =>
    found(text, new RegExp(`<${kind} name="([^"]+)"`, "g")).map((name) => `${kind}/${name}`),
  );
}

/** The class R of a native module, made from its resources; fails when they or its manifest name what isn't there. */
export function resourceClass(mainFolder: string, packageName: string, kotlin: string): string {
  const files = readdirSync(mainFolder, { recursive: true, encoding: "utf8" })
    .filter((path) => path.endsWith(".xml"))
    .map((path) => ({ path, text: readFileSync(join(mainFolder, path), "utf8") }));
  const resources = files.filter(({ path }) => path.startsWith("res"));
  const offered = new Set(resources.flatMap(offeredBy));
  const classes = new Set(found(kotlin, /^class (\w+)/gm));

  const missing = files.flatMap(({ path, text }) => [
    ...found(text, /[">]@(\w+\/[\w.]+)/g).flatMap((name) => (offered.has(name) ? [] : `${path}: @${name}`)),
    ...found(text, /android:name="\.(\w+)"/g).flatMap((name) =>
      classes.has(name) ? [] : `${path}: .${name}`,
    ),
  ]);
  if (missing.length > 0) throw new Error(`Named but not there:\n${missing.join("\n")}`);

  const kinds = [...new Set([...offered].map((name) => dirname(name)))].map((kind) => {
    const names = [...offered].filter((name) => dirname(name) === kind).map((name) => basename(name));
    // Java names can't hold dots, so style/Theme.Call becomes R.style.Theme_Call.
    const fields = names.map((name) => `public static final int ${name.replaceAll(".", "_")} = 0;`);
    return `public static class ${kind} { ${fields.join(" ")} }`;
  });
  return `package ${packageName};\npublic class R {\n${kinds.join("\n")}\n}\n`;
}
