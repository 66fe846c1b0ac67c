import { type ErrorObject, errorObjectsOf, ServerError } from '@core/errors/server-error';

const CODE = 'perhaps-saved';

/** The failure of a create that got no response, where the server may have a record that nothing identifies. */
export function perhapsSaved(failure: unknown): ServerError {
  return new ServerError(errorObjectsOf(failure).map((error) => ({ ...error, code: CODE })));
}

export function isPerhapsSaved(failure: unknown): boolean {
  return errorObjectsOf(failure).some(({ code }) => code === CODE);
}

/** What to tell of a failed save. `message` stands in place of the server's reason. */
export function saveErrorText({ detail, code }: ErrorObject, message = detail): string {
  return code === CODE
    ? `${message} It may have been saved all the same, so look at the list before you try again.`
    : message;
}
