/** A file's path and text. */
export type TestFile = { path: string; text: string };

/**
 * Words that stand in a path choose the files; every other word is taken for a part of a test's name, and only tests
 * so named run.
 */
export function chooseTests(files: readonly TestFile[], words: readonly string[]) {
  const isInPath = (word: string) => files.some(({ path }) => path.includes(word));
  const places = words.filter(isInPath);
  const names = words.filter((word) => !isInPath(word));
  const inPlace = files.filter(
    ({ path }) => places.length === 0 || places.some((place) => path.includes(place)),
  );
  const unknown = names.find((name) => !inPlace.some((file) => hasTest(file, name)));
  if (unknown !== undefined) throw new Error(`No file and no test there is called "${unknown}"`);
  return {
    files: inPlace.filter((file) => names.length === 0 || names.some((name) => hasTest(file, name))),
    names,
  };
}

/** A name that a file puts together is known by the parts that stand there. */
function hasTest({ text }: TestFile, name: string): boolean {
  return testNames(text).some((testName) => testName.includes(name));
}

function testNames(text: string): string[] {
  return [...text.matchAll(/test\(\s*(["`])(.*?)\1/gi)].map(([, , name = ""]) => name);
}
