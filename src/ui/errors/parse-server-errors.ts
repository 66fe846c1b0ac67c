import { type ErrorObject, errorObjectsOf } from '@core/errors/server-error';

/** An error as the server sent it or a failure as it was thrown, with the type of record that was asked for, if known. */
export type ShowableError = (ErrorObject | Error) & { modelName?: string };

export interface ParsedError extends ErrorObject {
  modelName?: string;
}

const PREFIXES: Record<string, string> = { '503': 'Server timeout', '403': 'Forbidden' };

/**
 * Returns one line for each problem. After a failure of the server itself, each line begins with the kind of failure, because
 * the words alone would mislead: "Name is invalid".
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
