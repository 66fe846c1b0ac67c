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

/** Shows in place of something that could not be loaded. It has the server's error, and a button to try again. */
export const FailedState = observer(function FailedState({
  errors,
  title = 'This could not be loaded',
  onRetry,
  className,
}: FailedStateProps) {
  return (
    <div role="alert" className={className}>
      <EmptyState
        tone="red"
        icon="exclamation-circle"
        title={title}
        description={
          <>
            {parseServerErrors(errors).map((error, index) => (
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
