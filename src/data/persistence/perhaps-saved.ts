import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { isOvertaken } from '../store/overtaken';

const CODE = 'perhaps-saved';

export const PERHAPS_SAVED = 'It may have been saved all the same, so look at the list before you try again.';

/** Adds to a failure that the record may exist, because another try would create another one. */
export function perhapsSaved(failure: unknown): ServerError {
  return new ServerError(
    errorObjectsOf(failure).map((error) => ({
      ...error,
      code: CODE,
      detail: `${error.detail} ${PERHAPS_SAVED}`,
    })),
  );
}

export function isPerhapsSaved(failure: unknown): boolean {
  return errorObjectsOf(failure).some(({ code }) => code === CODE);
}

/** The text for a failed save. `message` replaces the server's reason, but not the news of a colleague's change. */
export function saveErrorText(error: ErrorObject, message?: string): string {
  if (!message || isOvertaken(error)) return error.detail;
  return error.code === CODE ? `${message} ${PERHAPS_SAVED}` : message;
}
