import { type Flow, Run } from '@core/tasks/run';
import { fromPromise } from '@core/tasks/waits';

/** What a form's callback may return: a run, a generator, a promise, or simply its result. */
export type Step<T = unknown> = Run<T> | Flow<T> | Promise<T> | T;

function isFlow<T>(step: Step<T>): step is Flow<T> {
  return Object.prototype.toString.call(step) === '[object Generator]';
}

/** Waits for a step and returns its result. */
export function* finish<T>(step: Step<T>): Flow<T> {
  if (step instanceof Run || isFlow(step)) return yield* step;
  if (step instanceof Promise) return yield* fromPromise<T>(() => step);

  return step;
}
