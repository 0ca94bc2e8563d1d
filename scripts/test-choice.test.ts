import { chooseTests } from "./test-choice";

const files = [
  { path: "e2e/calls.e2e.ts", text: `browserTest("a call rings (twice)", async () => {});` },
  {
    path: "e2e/sign-in.e2e.ts",
    text: `browserTest(\n  "signing out holds", async () => {});\nbrowserTest(\`a ring for \${who}\`, async () => {});`,
  },
];
const everywhere = ["e2e/calls.e2e.ts", "e2e/sign-in.e2e.ts"];

test.each([
  { words: [], paths: everywhere, names: [] },
  { words: ["sign-in"], paths: ["e2e/sign-in.e2e.ts"], names: [] },
  { words: ["rings (twice)"], paths: ["e2e/calls.e2e.ts"], names: ["rings (twice)"] },
  { words: ["ring"], paths: everywhere, names: ["ring"] },
  { words: ["sign-in", "ring"], paths: ["e2e/sign-in.e2e.ts"], names: ["ring"] },
])("the words $words choose $paths and the names $names", ({ words, paths, names }) => {
  const chosen = chooseTests(files, words);
  expect({ paths: chosen.files.map(({ path }) => path), names: chosen.names }).toEqual({ paths, names });
});

test.each([["async"], ["ring", "no such name"], ["sign-in", "twice"]])(
  "%s: a word that fits nothing is told",
  (...words) => {
    expect(() => chooseTests(files, words)).toThrow(`"${words.at(-1)}"`);
  },
);
