import type { ErrorObject } from '@core/errors/server-error';
import { errorKind } from '@lib/labels/error-kind';
import { formatTitle } from '@lib/labels/key-labels';

/** One error as a sentence, for a place too small for `ServerErrors`. */
export function ErrorMessage({ error }: { error: ErrorObject }) {
  if (errorKind(error) !== 'forbidden') return <span>{formatTitle(error.detail)}</span>;

  return (
    <span className="text-danger-ink">
      Forbidden: You do not have the necessary permissions to perform this action. ({error.detail})
    </span>
  );
}
