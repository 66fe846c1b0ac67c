import { type Flow, Run } from '@core/tasks/run';

/** The result may be anything but a promise. The form could not follow what a promise does. */
type Result = { then?: never; toString(): string } | null | undefined | void;

/** The result of a form's callback: a run, a generator or a plain value. */
export type Step<T = unknown> = Run<T> | Flow<T> | (T & Result);

function isFlow<T>(step: Step<T>): step is Flow<T> {
  return Object.prototype.toString.call(step) === '[object Generator]';
}

/** Waits for a step and returns its result. */
export function* finish<T>(step: Step<T>): Flow<T> {
  return step instanceof Run || isFlow(step) ? yield* step : step;
}
