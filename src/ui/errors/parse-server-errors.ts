import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';

/** An error from the server, or a failure that was thrown. `modelName` is the type of the requested record, if it is known. */
export type ShowableError = (ErrorObject | Error) & { modelName?: string };

export interface ParsedError extends ErrorObject {
  modelName?: string;
}

const PREFIXES: Record<string, string> = { '503': 'Server timeout', '403': 'Forbidden' };

/**
 * Returns one line for each problem. If the server itself has failed, each line begins with the kind of failure. Otherwise, the
 * words alone would mislead the user: "Name is invalid".
 */
export function parseServerErrors(errors: readonly ShowableError[]): ParsedError[] {
  const didTimeout = (batch: readonly ShowableError[]) => {
    const [first] = batch;

    return !(first instanceof Error) && Boolean(first?.status?.startsWith('5'));
  };

  return errors.flatMap((error) => {
    const entries = error instanceof Error ? errorObjectsOf(error) : [error];
    const isPrefixed = didTimeout(error instanceof Error ? entries : errors);

    return entries.map((entry) => ({
      ...entry,
      modelName: error.modelName,
      detail: isPrefixed
        ? `${PREFIXES[entry.status ?? ''] ?? 'Server error'} - ${entry.detail}`
        : entry.detail,
    }));
  });
}
