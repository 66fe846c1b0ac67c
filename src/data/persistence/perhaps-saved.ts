import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';
import { isOvertaken } from '../store/overtaken';

const CODE = 'perhaps-saved';

export const PERHAPS_SAVED = 'It may have been saved all the same, so look at the list before you try again.';

/** The failure of a create that got no response, where another try would make another record. */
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

/** What to tell of a failed save. `message` stands in place of the server's reason, but not of a colleague's change. */
export function saveErrorText(error: ErrorObject, message?: string): string {
  if (!message || isOvertaken(error)) return error.detail;
  return error.code === CODE ? `${message} ${PERHAPS_SAVED}` : message;
}
