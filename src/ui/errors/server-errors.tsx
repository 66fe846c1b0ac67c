import { formatKey } from '@lib/labels/key-labels';
import { uniqBy } from '@lib/lists/uniq';
import { observer } from 'mobx-react-lite';
import { AlertBox } from '../alerts/alert-box';
import { Btn } from '../buttons/btn';
import { cn } from '../theme/cn';
import { ErrorMessage } from './error-message';
import { OfflineHint } from './offline-hint';
import { parseServerErrors, type ShowableError } from './parse-server-errors';

export interface ServerErrorsProps {
  errors: readonly ShowableError[] | null | undefined;
  heading?: string;
  /** Whether each line names the type of its record. By default, only if there are several types. */
  showModelName?: boolean;
  onRetry?: () => void;
  className?: string;
}

/** Shows why a request failed, in the server's words, without repeating any. Shows nothing if there are no errors. */
export const ServerErrors = observer(function ServerErrors({
  errors,
  heading,
  showModelName,
  onRetry,
  className,
}: ServerErrorsProps) {
  const lines = uniqBy(
    parseServerErrors(errors ?? []),
    ({ modelName, detail }) => `${modelName ?? ''} ${detail}`,
  );
  if (lines.length === 0) return null;

  const namesModels =
    showModelName ?? new Set(lines.map(({ modelName }) => modelName).filter(Boolean)).size > 1;

  return (
    <AlertBox
      role="alert"
      tone="red"
      title={heading}
      className={className}
      actions={
        onRetry && (
          <Btn icon="refresh" onClick={onRetry}>
            Try again
          </Btn>
        )
      }
    >
      <ul className={cn('space-y-0.5', lines.length > 1 && 'list-disc pl-4')}>
        {lines.map((line, index) => (
          <li key={index}>
            {namesModels && line.modelName && (
              <span className="font-medium">{formatKey(line.modelName)}: </span>
            )}
            <ErrorMessage error={line} />
          </li>
        ))}
      </ul>
      <OfflineHint />
    </AlertBox>
  );
});
