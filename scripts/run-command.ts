import { spawn } from "node:child_process";

export type OnOutput = (text: string) => void;

type Options = {
  env?: Readonly<Record<string, string | undefined>>;
  /** Where the output goes; to this process's own by default. */
  onOutput?: OnOutput;
  /** Lets the command read the keyboard. */
  interactive?: boolean;
};

/** Runs a command to its end; fails when the command does. */
export function run(command: string, args: readonly string[], options: Options = {}): Promise<void> {
  const { env, onOutput, interactive = false } = options;
  const output = onOutput ? "pipe" : "inherit";
  return new Promise((resolve, reject) => {
    const child = spawn(command, args, {
      env: { ...process.env, ...env },
      stdio: [interactive ? "inherit" : "ignore", output, output],
    });
    for (const stream of [child.stdout, child.stderr]) {
      stream?.setEncoding("utf8").on("data", (text: string) => onOutput?.(text));
    }
    child.once("error", reject);
    child.once("close", (code, signal) => {
      if (code === 0) resolve();
      else reject(new Error(`${command} ${args[0] ?? ""} ended with ${signal ?? `code ${code}`}`));
    });
  });
}
