import { App } from '@core/services/app';
import { FailureReporter } from './failure-reporter';

/**
 * Any object can own tasks. One that has `onDestroy` (every `Owner`) takes its runs with it,
 * and one that has `app` says where their unhandled failures go.
 */
interface TaskOwner {
  readonly app?: unknown;
  readonly isDestroyed?: boolean;
  onDestroy?(cleanUp: () => void): unknown;
}

export type Report = (failure: unknown) => void;

export function isGone(owner: TaskOwner): boolean {
  return owner.isDestroyed === true;
}

const cancellers = new WeakMap<TaskOwner, (() => void)[]>();

export function whenGone(owner: TaskOwner, cancel: () => void): void {
  owner.onDestroy?.(cancel);
  cancellers.set(owner, [...(cancellers.get(owner) ?? []), cancel]);
}

/** Cancels every run of an owner that lives on, as a route does when it is left. */
export function cancelRunsOf(owner: TaskOwner): void {
  for (const cancel of cancellers.get(owner) ?? []) cancel();
}

export function reporterOf({ app }: TaskOwner): Report | undefined {
  return app instanceof App ? (failure) => app.use(FailureReporter).report(failure) : undefined;
}
