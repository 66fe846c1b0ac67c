import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';
import type { Run } from './run';

/** The error entries of a task's last run, or nothing when that did not fail. */
export function lastTaskErrors(
  task: { readonly last: Run<unknown> | undefined } | null | undefined,
): readonly ErrorObject[] | undefined {
  return task?.last?.isError ? errorObjectsOf(task.last.error) : undefined;
}
