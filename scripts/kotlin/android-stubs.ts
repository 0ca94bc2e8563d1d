/*
 * Turns TypeScript typings of Android into Java stub sources, keyed by file path. Classes that the
 * Kotlin names go into a queue; translating a class's parents and signatures calls need(), which
 * queues further classes, until the queue is empty. Types pass through two stages: javaType gives
 * Java names or the loose kinds "number" and "text", and plainType or variants then settle those
 * as real Java types. At the end nested classes are printed inside their outer ones.
 */
import { readFileSync } from "node:fs";

import ts from "typescript";

/**
 * Java sources that stand in for Android's API, made from its typings: the classes and members that the given
 * Kotlin names, and whatever their signatures need. They have the right names and types and do nothing. The typings
 * know one kind of number and of text, so each method takes all kinds.
 */
export function androidStubs(typingsPath: string, kotlin: string): Map<string, string> {
  const typings = readTypings(typingsPath);
  const words = new Set(kotlin.match(/\w+/g));
  const classes = new Map<string, JavaClass>();
  const waiting: string[] = [];

  // Queues a class and, since Java can only declare a nested class inside its outer one, the outer
  // class as well: android.view.View.OnClickListener brings android.view.View. Going outward stops
  // at the package, which is no class in the typings. Skipping names that are done or waiting lets
  // the loop end when classes refer to each other.
  const need = (name: string) => {
    if (!name.startsWith("android.") || !typings.has(name)) return;
    if (classes.has(name) || waiting.includes(name)) return;
    waiting.push(name);
    need(outerName(name));
  };

  for (const [, name = ""] of kotlin.matchAll(/\b(android\.[\w.]+)/g)) need(name);
  for (let name = waiting.shift(); name !== undefined; name = waiting.shift()) {
    const declaration = typings.get(name);
    if (!declaration) continue;
    classes.set(
      name,
      javaClass(name, declaration, { typings, need, isNamed: (member) => names(words, member) }),
    );
    // Kotlin often reaches a nested class through its imported outer one, as in
    // Notification.Builder, so the full name never appears. The simple name among the words is
    // enough here.
    for (const inner of typings.keys()) {
      if (outerName(inner) === name && words.has(simpleName(inner))) need(inner);
    }
  }
  // A class whose outer class is present too gets no file of its own; print puts it into the outer
  // one.
  const outermost = [...classes.keys()].filter((name) => !classes.has(outerName(name)));
  return new Map(
    outermost.map((name) => [
      `${name.replaceAll(".", "/")}.java`,
      `package ${outerName(name)};\n${print(name, classes)}`,
    ]),
  );
}

type Typings = Map<string, ts.ClassDeclaration>;
type JavaClass = { head: string; members: string[] };
type Context = { typings: Typings; need(name: string): void; isNamed(member: string): boolean };

const outerName = (name: string) => name.slice(0, Math.max(0, name.lastIndexOf(".")));
const simpleName = (name: string) => name.slice(name.lastIndexOf(".") + 1);

/** Kotlin writes `getText()` and `setText()` as `text`. */
function names(words: ReadonlySet<string>, member: string): boolean {
  const property = /^[gs]et([A-Z]\w*)$/.exec(member)?.[1];
  return (
    words.has(member) || (property !== undefined && words.has(property[0]?.toLowerCase() + property.slice(1)))
  );
}

/**
 * Finds classes under their full names. When a name is declared more than once, the first
 * declaration stays.
 */
function readTypings(path: string): Typings {
  const found: Typings = new Map();
  const read = (node: ts.Node, prefix: string) => {
    if (ts.isClassDeclaration(node) && node.name && !found.has(prefix + node.name.text)) {
      found.set(prefix + node.name.text, node);
    } else if (ts.isModuleDeclaration(node)) {
      // The prefix grows with each module entered: "android.", then "android.view.", so that View
      // is stored as android.view.View.
      if (node.body) read(node.body, `${prefix}${node.name.text}.`);
    } else if (ts.isModuleBlock(node) || ts.isSourceFile(node)) {
      for (const statement of node.statements) read(statement, prefix);
    }
  };
  // The last argument links nodes to their parents, which getText() needs later to find the source
  // text.
  read(ts.createSourceFile(path, readFileSync(path, "utf8"), ts.ScriptTarget.Latest, true), "");
  return found;
}

/** The typings give an interface a constructor that takes its implementation. */
const isInterface = (declaration: ts.ClassDeclaration | undefined) =>
  declaration?.members.some(
    (member) =>
      ts.isConstructorDeclaration(member) && member.parameters[0]?.name.getText() === "implementation",
  ) ?? false;

/**
 * Builds the head and members of one stub, and queues its parents on the way. A class keeps its
 * constructors and the members that the Kotlin names; an interface keeps all that can be
 * translated.
 */
function javaClass(name: string, declaration: ts.ClassDeclaration, context: Context): JavaClass {
  const { typings, need, isNamed } = context;
  const kind = isInterface(declaration) ? "interface" : "class";
  const above = (declaration.heritageClauses ?? [])
    .flatMap(({ types }) => types.map(({ expression }) => expression.getText()))
    .filter((parent) => parent.startsWith("android.") || parent.endsWith("Exception"));
  above.forEach(need);
  const parents = above.filter((parent) => !isInterface(typings.get(parent)));
  const interfaces = above.filter((parent) => isInterface(typings.get(parent)));
  const clause = (word: string, list: readonly string[]) =>
    list.length > 0 ? ` ${word} ${list.join(", ")}` : "";
  // A class leaves out the interfaces it implements, for Java would otherwise demand their methods
  // of it.
  const head =
    kind === "interface"
      ? `public interface ${simpleName(name)}${clause("extends", interfaces)}`
      : `public class ${simpleName(name)}${clause("extends", parents)}`;

  const members = new Map<string, string>();
  for (const member of declaration.members) {
    const memberName = ts.isConstructorDeclaration(member)
      ? simpleName(name)
      : (member.name?.getText() ?? "");
    if (kind === "class" && !ts.isConstructorDeclaration(member) && !isNamed(memberName)) continue;
    for (const typed of javaMember(memberName, member, kind, context)) {
      // The typings often say "any" for a builder that returns itself.
      const text = name.endsWith(".Builder") ? typed.replace(/^public Object/, `public ${name}`) : typed;
      // The key is a method's name with its parameters, such as "setText(String p0)", or a field's
      // name alone. The return type is left out because Java refuses two methods that differ only
      // in that. The first one found stays.
      const signature = /\w+(\(.*?\))?(?= =|;| \{)/.exec(text)?.[0] ?? text;
      if (!members.has(signature)) members.set(signature, text);
    }
  }
  // A stub's constructor calls its parent's constructor without parameters, so each class must
  // have one. This also replaces a declared one, whose body would throw.
  if (kind === "class") members.set(`${simpleName(name)}()`, `public ${simpleName(name)}() {}`);
  return { head, members: [...members.values()] };
}

/**
 * A body that throws compiles for any return type without returning a value.
 */
const REFUSAL = "{ throw new RuntimeException(); }";

/**
 * Gives the Java text for one member: none where Java has no place for it, several where a loose
 * kind stands for more than one type.
 */
function javaMember(
  name: string,
  member: ts.ClassElement,
  kind: "class" | "interface",
  context: Context,
): string[] {
  const isStatic = ts.canHaveModifiers(member)
    ? ts.getModifiers(member)?.some((modifier) => modifier.kind === ts.SyntaxKind.StaticKeyword)
    : false;
  const words = isStatic ? "public static" : "public";
  if (ts.isPropertyDeclaration(member)) {
    if (name === "class") return [];
    const type = plainType(javaType(member.type, context));
    return [
      isStatic
        ? `${words} final ${type} ${name} = ${constant(member.type, type)};`
        : `${words} ${type} ${name};`,
    ];
  }
  if (!ts.isMethodDeclaration(member) && !ts.isConstructorDeclaration(member)) return [];
  // Java gives it to every class.
  if (name === "notify" && member.parameters.length === 0) return [];
  if (kind === "interface" && ts.isConstructorDeclaration(member)) return [];

  const parameters = member.parameters.map(({ type }) => javaType(type, context));
  const result = ts.isMethodDeclaration(member) ? returned(name, javaType(member.type, context)) : "";
  // Kotlin asks the caller for the type of the view, which the typings leave out.
  if (name === "findViewById")
    return [`public <T extends android.view.View> T findViewById(int id) ${REFUSAL}`];
  // Overloads in an interface would each have to be implemented by the Kotlin, so a method there
  // gets one shape.
  const shapes = kind === "interface" ? [parameters.map(plainType)] : variants(parameters);
  return shapes.map((types) => {
    const list = types.map((type, index) => `${type} p${index}`).join(", ");
    // A constructor has no result, which leaves two spaces in a row; they become one.
    const signature = `${words} ${result} ${name}(${list})`.replace("  ", " ");
    return kind === "interface" && !isStatic ? `${signature};` : `${signature} ${REFUSAL}`;
  });
}

/** What the typings don't tell apart. */
const VARIANTS: Record<string, readonly string[]> = {
  number: ["int", "long", "float"],
  "number[]": ["long[]", "int[]", "byte[]"],
  text: ["String", "CharSequence"],
  "text[]": ["String[]"],
};

/**
 * Makes one parameter list for each combination of kinds, and changes all parameters of a kind
 * together. Two numbers and a text give 3 * 2 = 6 lists, among them (int, int, String) and (long,
 * long, CharSequence), but none that mixes int with long.
 */
function variants(types: readonly string[]): string[][] {
  const kinds = Object.keys(VARIANTS).filter((kind) => types.includes(kind));
  return kinds.reduce<string[][]>(
    (lists, kind) =>
      lists.flatMap((list) =>
        (VARIANTS[kind] ?? []).map((variant) => list.map((type) => (type === kind ? variant : type))),
      ),
    [[...types]],
  );
}

/**
 * Settles a loose kind as its first variant, so "number" becomes int; other types pass unchanged.
 */
const plainType = (type: string) => VARIANTS[type]?.[0] ?? type;

/**
 * A result can't be overloaded, so the method's name decides: a number from getEventTime is a
 * long, one from getCount an int.
 */
function returned(name: string, type: string): string {
  return type === "number" && /time|when|duration|millis/i.test(name) ? "long" : plainType(type);
}

function constant(type: ts.TypeNode | undefined, javaName: string): string {
  const text = type && ts.isLiteralTypeNode(type) ? type.getText() : null;
  // The L lets a literal beyond the range of int compile before the cast cuts it down. After a
  // fraction or an exponent L isn't valid Java and goes away again: 4 becomes (int) 4L, but 1.5
  // becomes (int) 1.5.
  if (javaName === "int") return `(int) ${text ?? 0}L`.replace(/(\.\d+|e[+-]?\d+)L$/i, "$1");
  if (javaName === "String") return text ?? "null";
  return javaName === "boolean" ? "false" : "null";
}

/**
 * Translates a type and queues the class it refers to. The answer may be a loose kind, such as
 * "number" or "text[]", which must not reach the Java text unsettled. What has no translation
 * becomes Object.
 */
function javaType(type: ts.TypeNode | undefined, context: Context): string {
  if (!type) return "void";
  // Of a union such as "string | null" the first part other than null counts.
  if (ts.isUnionTypeNode(type))
    return javaType(
      type.types.find((part) => part.getText() !== "null"),
      context,
    );
  if (ts.isParenthesizedTypeNode(type)) return javaType(type.type, context);
  if (ts.isLiteralTypeNode(type)) {
    if (ts.isStringLiteral(type.literal)) return "text";
    return /^(true|false)$/.test(type.getText()) ? "boolean" : "number";
  }
  if (ts.isTypeReferenceNode(type)) {
    const name = type.typeName.getText();
    if (name === "androidNative.Array") {
      const element = javaType(type.typeArguments?.[0], context);
      return element.endsWith("[]") ? "Object" : `${element}[]`;
    }
    context.need(name);
    // Classes under java. come with the JDK, so they keep their names but get no stub.
    return /^java\.|^android\./.test(name) && context.typings.has(name) ? name : "Object";
  }
  const plain: Record<string, string> = {
    number: "number",
    boolean: "boolean",
    string: "text",
    void: "void",
  };
  return plain[type.getText()] ?? "Object";
}

function print(name: string, classes: ReadonlyMap<string, JavaClass>): string {
  const { head, members } = classes.get(name) ?? { head: "", members: [] };
  // Nested classes are printed by the same function, however deep. They must be static, or
  // creating one would take an instance of the outer class. The replacement changes the first
  // match only, which is the nested class's own head.
  const inner = [...classes.keys()]
    .filter((other) => outerName(other) === name)
    .map((other) => print(other, classes).replace("public class", "public static class"));
  return `${head} {\n${[...members, ...inner].join("\n")}\n}`;
}
