import { ApiError } from "@/shell/api/api-client";

/** "lost": the request never arrives; "unanswered": it does, and its reply is lost. */
type Fault = "lost" | "unanswered" | "refused";

/** For tests: a server whose requests and replies meet what a test wants to happen to them. */
export class FakeRequests<Operation extends string> {
  readonly requests: string[] = [];
  private readonly faults: { memberId: string; operation: Operation; fault: Fault; times: number }[] = [];
  private readonly held = new Map<string, Promise<void>>();

  fail(memberId: string, operation: Operation, fault: Fault, times = 1): void {
    this.faults.push({ memberId, operation, fault, times });
  }

  /** Nothing is lost or refused any more. */
  heal(): void {
    this.faults.length = 0;
  }

  /** Such requests, or only their replies, are on their way until the result is called. */
  delay(memberId: string, operation: Operation, what: "request" | "reply" = "request"): () => void {
    const key = `${memberId} ${operation} ${what}`;
    let release = () => {};
    this.held.set(key, new Promise((resolve) => (release = resolve)));
    return () => {
      this.held.delete(key);
      release();
    };
  }

  countOf(request: string): number {
    return this.requests.filter((each) => each === request).length;
  }

  protected async request<T>(memberId: string, operation: Operation, answer: () => T): Promise<T> {
    this.requests.push(`${memberId} ${operation}`);
    await this.held.get(`${memberId} ${operation} request`);
    const fault = this.faults.find(
      (each) => each.memberId === memberId && each.operation === operation && each.times > 0,
    );
    if (fault) fault.times -= 1;
    if (fault?.fault === "refused") throw new ApiError(409, "Не получится", undefined);
    if (fault?.fault === "lost") throw new TypeError("Network request failed");
    const reply = answer();
    await this.held.get(`${memberId} ${operation} reply`);
    if (fault) throw new TypeError("Network request failed");
    return reply;
  }
}
