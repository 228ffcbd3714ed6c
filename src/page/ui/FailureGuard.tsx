import { Component, type ErrorInfo, type ReactNode } from "react";

interface FailureGuardProps {
  /** Shown in place of what failed. */
  readonly fallback: ReactNode;
  readonly onFailure?: () => void;
  readonly children: ReactNode;
}

/** Keeps a fault in a part of the screen from blanking the rest of the window. */
export class FailureGuard extends Component<FailureGuardProps, { readonly hasFailed: boolean }> {
  override state = { hasFailed: false };

  static getDerivedStateFromError(): { readonly hasFailed: boolean } {
    return { hasFailed: true };
  }

  override componentDidCatch(error: Error, { componentStack }: ErrorInfo): void {
    console.error("A part of the screen failed", error, componentStack);
    this.props.onFailure?.();
  }

  override render(): ReactNode {
    return this.state.hasFailed ? this.props.fallback : this.props.children;
  }
}
