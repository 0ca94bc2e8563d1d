import type { Engine } from "./engine";

/** What JavaScript itself asks of any object: whether it is a promise, and how to write it down. */
const isAskedOfAny = (key: string | symbol) =>
  typeof key === "symbol" || ["then", "toJSON", "$$typeof"].includes(key);
/** Another system may have it. */
const isConstant = (key: string | symbol) => /^[A-Z_]+$/.test(String(key));

type Modules = Readonly<Record<string, object | null>>;

/**
 * Stand-ins for parts of the native side by their names; those that a phone lacks are null. Whatever else the app asks
 * for is a failure that names it. `createBase` makes what all of them have.
 */
export function nativeModules(engine: Engine, modules: Modules, createBase = (): object => ({})): object {
  const made = new Map<string, object | null>();
  const make = (name: string, members: object | null | undefined) => {
    if (members === undefined) throw unknownToStandIns(engine, name);
    return members && nativeModule(engine, name, members, createBase());
  };
  return new Proxy(modules, {
    get(_, name) {
      if (isAskedOfAny(name)) return undefined;
      if (!made.has(String(name))) made.set(String(name), make(String(name), modules[String(name)]));
      return made.get(String(name));
    },
  });
}

export function nativeModule(engine: Engine, name: string, members: object, base = {}): object {
  return new Proxy(members, {
    get(_, key) {
      if (Reflect.has(members, key)) return Reflect.get(members, key);
      if (Reflect.has(base, key)) return Reflect.get(base, key);
      if (isAskedOfAny(key) || isConstant(key)) return undefined;
      throw unknownToStandIns(engine, `${name}.${String(key)}`);
    },
  });
}

function unknownToStandIns(engine: Engine, what: string): Error {
  const error = new Error(`The app uses the native ${what}, for which phone-run/ has no stand-in`);
  engine.fail(error);
  return error;
}

/** Functions that do nothing a test could see. */
export function silent(...names: string[]): Record<string, () => undefined> {
  return Object.fromEntries(names.map((name) => [name, () => undefined]));
}

/** The same, for those that tell when they are done. */
export function silentLater(...names: string[]): Record<string, () => Promise<undefined>> {
  return Object.fromEntries(names.map((name) => [name, () => Promise.resolve(undefined)]));
}

/** For a module of settings: one that it doesn't name is undefined, and the app has a value of its own for it. */
export function openEnded(members: object): object {
  return new Proxy(members, { has: () => true });
}
