import { errorObjectsOf } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { Component, createContext, createElement, use, type ComponentType, type ReactNode } from 'react';

export interface FailureProps {
  error: unknown;
  retry: () => void;
}

/** How a failure looks in place of a screen or a panel. The application provides the kit's view. */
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
  /** A change gives the children another try. */
  resetKey?: unknown;
  children: ReactNode;
}

/** Keeps a view that throws from taking the rest of the page with it. Every screen has one; wrap embedded panels too. */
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
