import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { isOvertaken } from '../store/overtaken';

const CODE = 'perhaps-saved';

export const PERHAPS_SAVED = 'It may have been saved all the same, so look at the list before you try again.';

/** Tells the user that the record may have been created. Otherwise, they would try again and create a second one. */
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

/** Returns the text for a failed save. `message` replaces the server's reason, except if a colleague has changed the record. */
export function saveErrorText(error: ErrorObject, message?: string): string {
  if (!message || isOvertaken(error)) return error.detail;
  return error.code === CODE ? `${message} ${PERHAPS_SAVED}` : message;
}
