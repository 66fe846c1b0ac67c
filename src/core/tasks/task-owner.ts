import { App } from '@core/services/app';
import { FailureReporter } from './failure-reporter';

/**
 * Any object can own tasks. If it has `onDestroy`, as every `Owner` does, its runs end when it is destroyed. If it has `app`,
 * that application reports their failures.
 */
export interface TaskOwner {
  readonly app?: unknown;
  readonly isDestroyed?: boolean;
  onDestroy?(cleanUp: () => void): unknown;
  afterRender?(start: () => void): void;
}

export type Reporter = (failure: unknown) => void;

export function isDestroyed(owner: TaskOwner): boolean {
  return owner.isDestroyed === true;
}

export function whenDestroyed(owner: TaskOwner, cleanUp: () => void): void {
  owner.onDestroy?.(cleanUp);
}

/** Starts a load after the render that has read it, or once the owner's view has mounted. */
export function startAfterRender(owner: TaskOwner, start: () => void): void {
  if (owner.afterRender) owner.afterRender(start);
  else queueMicrotask(start);
}

export function failureReporterOf({ app }: TaskOwner): FailureReporter | undefined {
  return app instanceof App ? app.use(FailureReporter) : undefined;
}

export function reporterOf(owner: TaskOwner): Reporter | undefined {
  return owner.app instanceof App ? (failure) => failureReporterOf(owner)?.report(failure) : undefined;
}
