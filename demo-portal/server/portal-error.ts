/** A refusal that the member reads, so its message is in Russian. */
export class PortalError extends Error {
  constructor(
    readonly status: number,
    message: string,
  ) {
    super(message);
  }
}
