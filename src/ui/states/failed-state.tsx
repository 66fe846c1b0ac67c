import { observer } from 'mobx-react-lite';
import { Btn } from '../buttons/btn';
import { ErrorMessage } from '../errors/error-message';
import { OfflineHint } from '../errors/offline-hint';
import { parseServerErrors, type ShowableError } from '../errors/parse-server-errors';
import { EmptyState } from './empty-state';

interface FailedStateProps {
  errors: readonly ShowableError[];
  title?: string;
  onRetry?: () => void;
  className?: string;
}

/**
 * Shows in place of something that could not be loaded. It has the server's error, and a button to try again. For a deleted record, it
 * says so, because the server's error has only an id.
 */
export const FailedState = observer(function FailedState({
  errors,
  title,
  onRetry,
  className,
}: FailedStateProps) {
  const problems = parseServerErrors(errors);
  const isDeleted = problems.every(({ status }) => status === '404' || status === '410');

  return (
    <div role="alert" className={className}>
      <EmptyState
        tone="red"
        icon="exclamation-circle"
        title={title ?? (isDeleted ? 'Not found' : 'This could not be loaded')}
        description={
          <>
            {isDeleted
              ? 'It may have been deleted.'
              : problems.map((error, index) => (
                  <p key={index}>
                    <ErrorMessage error={error} />
                  </p>
                ))}
            <OfflineHint />
          </>
        }
        action={
          onRetry && (
            <Btn icon="refresh" onClick={onRetry}>
              Try again
            </Btn>
          )
        }
      />
    </div>
  );
});
