import type { ErrorObject } from '@core/errors/server-error';
import { errorKind } from '@lib/labels/error-kind';
import { errorSentence } from '@lib/labels/error-sentence';
import { useAutoTranslate } from '@platform/translation/use-auto-translate';
import { ConflictingRecords } from './conflicting-records';

/** One error as a sentence, in the user's language, and the records that it names as being in the way. */
export function ErrorMessage({ error }: { error: ErrorObject }) {
  const ref = useAutoTranslate();

  if (errorKind(error) !== 'forbidden')
    return (
      <>
        <span ref={ref}>{errorSentence(error.detail)}</span>
        <ConflictingRecords error={error} />
      </>
    );

  return (
    <span ref={ref} className="text-danger-ink">
      {`Forbidden: You do not have the necessary permissions to perform this action. (${error.detail})`}
    </span>
  );
}
