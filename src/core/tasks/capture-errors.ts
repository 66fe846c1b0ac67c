import type { ErrorObject } from '@core/errors/server-error';
import { capturedErrors, setServerErrors } from './captured-errors';
import type { Flow } from './run';

export interface CaptureOptions {
  /** Keeps these errors apart from the owner's others. Several prefixes are separated by commas. */
  prefix?: string;
  unsetAfterSeconds?: number;
}

/** Thrown by a task with several prefixes, to say under which of them the failures belong. */
export class PrefixedFailure extends Error {
  constructor(
    readonly prefix: string,
    readonly errors: readonly unknown[],
  ) {
    super(`Failed: ${prefix}`);
  }
}

/** The task option `captureErrors`. Like any option of its kind, it is a wrapper around the body. */
export function capturingErrors<T, Args extends unknown[]>(
  context: object,
  option: true | CaptureOptions,
  body: (...args: Args) => Flow<T>,
): (...args: Args) => Flow<T | undefined> {
  const { prefix, unsetAfterSeconds } = option === true ? ({} as CaptureOptions) : option;

  return function* (...args) {
    for (const each of prefixesOf(option)) setServerErrors({ context, prefix: each });

    try {
      return yield* body(...args);
    } catch (failure) {
      const capture =
        failure instanceof PrefixedFailure
          ? { prefix: failure.prefix, errors: failure.errors }
          : { prefix, errors: [failure] };

      setServerErrors({ context, unsetAfterSeconds, ...capture });
      return undefined;
    }
  };
}

/** Everything held under the option's prefixes. */
export function capturedBy(context: object, option: true | CaptureOptions): readonly ErrorObject[] {
  const lists = prefixesOf(option).map((prefix) => capturedErrors(context, prefix).serverErrors);

  return lists.length === 1 && lists[0] ? lists[0] : lists.flat();
}

function prefixesOf(option: true | CaptureOptions): string[] {
  const prefix = option === true ? '' : (option.prefix ?? '');

  // A failure that names none of several prefixes is held under their whole text.
  return [...new Set([prefix, ...prefix.split(',').map((part) => part.trim())])];
}
