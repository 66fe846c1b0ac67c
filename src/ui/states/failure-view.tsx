import { errorObjectsOf } from '@core/errors/server-error';
import type { FailureProps } from '@core/views/error-boundary';
import { FailedState } from './failed-state';

/** What an error boundary shows in place of the screen or panel that threw. */
export function FailureView({ error, retry }: FailureProps) {
  return <FailedState title="Something went wrong" errors={errorObjectsOf(error)} onRetry={retry} />;
}
