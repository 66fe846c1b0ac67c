import type { ErrorObject } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import { errorKind } from '@lib/labels/error-kind';
import { errorSentence } from '@lib/labels/error-sentence';
import { useAutoTranslate } from '@platform/translation/use-auto-translate';
import { ErrorDetails } from './error-details';

/** Shows one error as a sentence in the user's language, and links to the records that are in the way. */
export function ErrorMessage({ error }: { error: ErrorObject }) {
  const ref = useAutoTranslate();
  const details = useService(ErrorDetails);

  if (errorKind(error) !== 'forbidden')
    return (
      <>
        <span ref={ref} className="whitespace-pre-line">
          {errorSentence(error.detail)}
        </span>
        {details.of(error)}
      </>
    );

  return (
    <span ref={ref} className="text-danger-ink">
      {`Forbidden: You do not have the necessary permissions to perform this action. (${error.detail})`}
    </span>
  );
}
