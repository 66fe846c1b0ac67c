import type { ErrorObject } from '@core/errors/server-error';
import { errorKind } from '@lib/labels/error-kind';
import { formatTitle } from '@lib/labels/key-labels';
import { useAutoTranslate } from '@platform/translation/use-auto-translate';

/** One error as a sentence, for a place too small for `ServerErrors`. */
export function ErrorMessage({ error }: { error: ErrorObject }) {
  const ref = useAutoTranslate();

  if (errorKind(error) !== 'forbidden') return <span ref={ref}>{formatTitle(error.detail)}</span>;

  return (
    <span ref={ref} className="text-danger-ink">
      Forbidden: You do not have the necessary permissions to perform this action. ({error.detail})
    </span>
  );
}
