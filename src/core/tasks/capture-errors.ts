import type { ErrorObject } from '@core/errors/server-error';
import { capturedErrors, setServerErrors } from './captured-errors';
import type { Flow, Work } from './run';

export interface CaptureOptions {
  /** Keeps these errors apart from the owner's others. */
  prefix?: string;
  unsetAfterSeconds?: number;
}

/** The task option `captureErrors`. Like any option of its kind, it is a wrapper around the body. */
export function capturingErrors<T, Args extends unknown[]>(
  context: object,
  option: true | CaptureOptions,
  body: (...args: Args) => Work<T>,
): (...args: Args) => Flow<T | undefined> {
  const { prefix, unsetAfterSeconds } = option === true ? ({} as CaptureOptions) : option;

  return function* (...args) {
    setServerErrors({ context, prefix });

    try {
      return yield* body(...args);
    } catch (failure) {
      setServerErrors({ context, unsetAfterSeconds, prefix, errors: [failure] });
      return undefined;
    }
  };
}

/** What is held under the option's prefix. */
export function capturedBy(context: object, option: true | CaptureOptions): readonly ErrorObject[] {
  return capturedErrors(context, option === true ? undefined : option.prefix).serverErrors;
}

export function forgetCapturedBy(context: object, option: true | CaptureOptions): void {
  setServerErrors({ context, prefix: option === true ? undefined : option.prefix });
}
