type Listener = (...values: unknown[]) => void;

/** What Expo's modules and the objects they make are built on. */
export class EventEmitter {
  private readonly listeners = new Map<string, Set<Listener>>();

  addListener(event: string, listener: Listener): { remove: () => void } {
    const those = this.listeners.get(event) ?? new Set();
    this.listeners.set(event, those.add(listener));
    return { remove: () => those.delete(listener) };
  }

  removeAllListeners(event: string): void {
    this.listeners.delete(event);
  }

  emit(event: string, ...values: unknown[]): void {
    for (const listener of [...(this.listeners.get(event) ?? [])]) listener(...values);
  }
}

export class NativeModule extends EventEmitter {
  /** Tells libraries that it needs no older kind of emitter around it. */
  readonly __expo_module_name__ = "stand-in";
  readonly ViewPrototypes = {};
}

/** An object that lives on the native side until it is released. */
export class SharedObject extends EventEmitter {
  release(): void {}
}

export class SharedRef extends SharedObject {}
