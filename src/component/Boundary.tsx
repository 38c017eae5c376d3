import { Component, type ReactNode } from "react";

interface BoundaryProps {
  /** Shown instead of the children after a failure; by default nothing is. */
  fallback?: (retry: () => void) => ReactNode;
  onFailure?: () => void;
  children: ReactNode;
}

/** Contains an error thrown while rendering; without a boundary React unmounts the whole app. */
export class Boundary extends Component<BoundaryProps> {
  override state = { failed: false };

  static getDerivedStateFromError() {
    return { failed: true };
  }

  /** Rethrown outside React, so that it is reported like any uncaught error. */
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
