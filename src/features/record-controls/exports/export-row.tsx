import { isObject } from '@lib/values/objects';
import { isBlank } from '@lib/values/presence';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { AlertBox } from '@ui/alerts/alert-box';
import { Badge } from '@ui/badges/badge';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { ListItem } from '@ui/lists/list-item';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { downloadFile, type FormattedFile } from './formatted-file';

/** Shows one exported file, with its state and a download. */
export const ExportRow = observer(function ExportRow({
  file,
  actions,
  warning,
}: {
  file: FormattedFile;
  actions?: ReactNode;
  /** Says what the user must know before the file is passed on. */
  warning?: string;
}) {
  const formatWhen = useFormatWhen();
  const isProcessed = file.status === 'processed';
  const hasFailed = file.status === 'not_processed';

  return (
    <ListItem
      icon="file-spreadsheet"
      title={file.organizationFormatter?.name ?? 'Export'}
      subtitle={<Facts of={[formatWhen(file.createdAt), file.createdBy?.name, file.fileName]} />}
      aside={
        !isProcessed && (
          <Badge hasDot tone={hasFailed ? 'red' : 'blue'}>
            {hasFailed ? 'Not Processed' : 'Processing'}
          </Badge>
        )
      }
      actions={
        isProcessed && (
          <>
            {actions}
            <ClickTaskButton icon="download" onClick={() => downloadFile(file)}>
              Download
            </ClickTaskButton>
          </>
        )
      }
    >
      {isProcessed && warning && <AlertBox className="mt-2">{warning}</AlertBox>}
      {hasFailed && (
        <AlertBox tone="red" className="mt-2 whitespace-pre-wrap wrap-anywhere">
          {linesOf(file.formatterErrorsDetails).join('\n') || 'The formatter gave no reason.'}
        </AlertBox>
      )}
    </ListItem>
  );
});

/** Returns the lines of an error. A formatter may report a text, a list or an object. */
function linesOf(details: unknown): string[] {
  if (Array.isArray(details)) return details.flatMap(linesOf);
  if (isObject(details)) return Object.values(details).flatMap(linesOf);

  return isBlank(details) ? [] : [typeof details === 'string' ? details : JSON.stringify(details)];
}
