import { errorObjectsOf } from '@core/errors/server-error';
import type { FailureProps } from '@core/views/error-boundary';
import { FailedState } from './failed-state';

/** Takes the place of a screen or panel that has thrown an error. */
export function FailureView({ error, retry }: FailureProps) {
  return <FailedState title="Something went wrong" errors={errorObjectsOf(error)} onRetry={retry} />;
}
