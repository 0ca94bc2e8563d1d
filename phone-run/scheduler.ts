type Task = { work: ((didTimeout: boolean) => unknown) | null };

/** Runs React's tasks one after the other, as the phone's own does, whatever their urgency. */
export class Scheduler {
  /** How many wait for their turn. */
  waiting = 0;

  constructor(private readonly attempt: (work: () => unknown) => void) {}

  readonly native = {
    unstable_ImmediatePriority: 1,
    unstable_UserBlockingPriority: 2,
    unstable_NormalPriority: 3,
    unstable_LowPriority: 4,
    unstable_IdlePriority: 5,
    unstable_getCurrentPriorityLevel: () => 3,
    unstable_now: () => performance.now(),
    unstable_shouldYield: () => false,
    unstable_requestPaint: () => undefined,
    unstable_scheduleCallback: (_priority: number, work: Task["work"]) => {
      const task = { work };
      this.enqueue(task);
      return task;
    },
    unstable_cancelCallback: (task: Task) => {
      task.work = null;
    },
  };

  private enqueue(task: Task): void {
    this.waiting += 1;
    setImmediate(() => {
      this.waiting -= 1;
      this.attempt(() => {
        const rest = task.work?.(false);
        task.work = typeof rest === "function" ? () => rest(false) : null;
        if (task.work) this.enqueue(task);
      });
    });
  }
}
