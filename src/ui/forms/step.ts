import { type ErrorObject, ServerError } from '@core/errors/server-error';
import { type Flow, Run } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';

/** What a form's callback may answer: a run, a generator, a promise, or simply its result. */
export type Step<T = unknown> = Run<T> | Flow<T> | Promise<T> | T;

function isFlow<T>(step: Step<T>): step is Flow<T> {
  return Object.prototype.toString.call(step) === '[object Generator]';
}

/** `ModelPersistence` and `Fetch` answer a refusal in place of failing. */
function isRefusal(result: unknown): result is { errors: readonly ErrorObject[] } {
  if (typeof result !== 'object' || !result || !('errors' in result) || !Array.isArray(result.errors))
    return false;
  return (
    ('isSuccessful' in result && result.isSuccessful === false) || ('ok' in result && result.ok === false)
  );
}

/** Waits for a step and answers its result. A result that reports a refusal is thrown, so it never passes for saved. */
export function* finish<T>(step: Step<T>): Flow<T> {
  let result: T;

  if (step instanceof Run || isFlow(step)) result = yield* step;
  else if (step instanceof Promise) result = yield* fromPromise<T>(() => step);
  else result = step;

  if (isRefusal(result)) throw new ServerError(result.errors);
  return result;
}
