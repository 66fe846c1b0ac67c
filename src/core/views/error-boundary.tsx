import { errorObjectsOf } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { Component, createContext, createElement, use, type ComponentType, type ReactNode } from 'react';

export interface FailureProps {
  error: unknown;
  retry: () => void;
}

/** The view that shows a failure in place of a screen or a panel. The application provides it. */
export const FailureViewContext = createContext<ComponentType<FailureProps>>(function BareFailure({ error }) {
  return <p role="alert">{errorObjectsOf(error)[0]?.detail}</p>;
});

export function Failure(props: FailureProps) {
  return (
    <div data-error-boundary="" style={{ display: 'contents' }}>
      {createElement(use(FailureViewContext), props)}
    </div>
  );
}

interface ErrorBoundaryProps {
  /** When this changes, the children are rendered again after a failure. */
  resetKey?: unknown;
  children: ReactNode;
}

/**
 * If a view throws an error, shows the failure in its place, and the rest of the page stays. Every screen has
 * one. Wrap embedded panels, too.
 */
export function ErrorBoundary(props: ErrorBoundaryProps) {
  return <Catcher {...props} reporter={useService(FailureReporter)} />;
}

interface CatcherProps extends ErrorBoundaryProps {
  reporter: FailureReporter;
}

interface CatcherState {
  caught?: { error: unknown };
  resetKey?: unknown;
}

class Catcher extends Component<CatcherProps, CatcherState> {
  override state: CatcherState = { resetKey: this.props.resetKey };

  static getDerivedStateFromError(error: unknown): CatcherState {
    return { caught: { error } };
  }

  static getDerivedStateFromProps({ resetKey }: CatcherProps, state: CatcherState): CatcherState | null {
    return Object.is(resetKey, state.resetKey) ? null : { resetKey, caught: undefined };
  }

  override componentDidCatch(error: unknown): void {
    this.props.reporter.reportShown(error);
  }

  override render(): ReactNode {
    const { caught } = this.state;
    if (!caught) return this.props.children;

    return <Failure error={caught.error} retry={() => this.setState({ caught: undefined })} />;
  }
}
