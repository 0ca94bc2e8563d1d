import { Component, type PropsWithChildren, type ReactNode } from "react";

type Props = PropsWithChildren<{
  /** What is drawn here. Anything new gets a try of its own. */
  of?: unknown;
  fallback: (retry: () => void) => ReactNode;
}>;

type State = { of: unknown; failed: boolean };

/** What can't be drawn costs no more than its own place. */
export class ErrorBoundary extends Component<Props, State> {
  override state: State = { of: this.props.of, failed: false };

  static getDerivedStateFromError(): Partial<State> {
    return { failed: true };
  }

  static getDerivedStateFromProps({ of }: Props, state: State): State | null {
    return Object.is(of, state.of) ? null : { of, failed: false };
  }

  private readonly retry = () => this.setState({ failed: false });

  override render() {
    return this.state.failed ? this.props.fallback(this.retry) : this.props.children;
  }
}
