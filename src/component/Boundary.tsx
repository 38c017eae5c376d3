import { Component, type ReactNode } from "react";

interface BoundaryProps {
  /** What stands in the children's place after a failure; without it nothing does. */
  fallback?: (retry: () => void) => ReactNode;
  onFailure?: () => void;
  children: ReactNode;
}

/** What fails while it is drawn fails alone. Without a boundary React takes down the whole app. */
export class Boundary extends Component<BoundaryProps> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  /** Reported as every error that nobody catches. */
  override componentDidCatch(error: unknown): void {
    setTimeout(() => {
      throw error;
    });
    this.props.onFailure?.();
  }

  override render() {
    if (!this.state.failed) return this.props.children;
    return this.props.fallback?.(() => this.setState({ failed: false }));
  }
}
