import { build, isPlatform } from "./app-build";

const platform = process.argv[2];
if (!isPlatform(platform)) {
  console.error("Say what to build: web or android");
  process.exit(1);
}
build(platform).then(
  () => console.log("Done."),
  (error: unknown) => {
    console.error(error instanceof Error ? error.message : error);
    process.exitCode = 1;
  },
);
