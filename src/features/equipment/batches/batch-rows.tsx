import { errorObjectsOf } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import { failuresOf } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { Confirm } from '@ui/overlays/confirm';
import { observer } from 'mobx-react-lite';
import type { ClipboardEvent, ReactNode } from 'react';
import { type Batch, type BatchRow, piecesOf } from './batch';

/**
 * Puts commas between the cells of a column that was copied from a sheet. The browser would put blanks there, and a whole column
 * of numbers would become one vehicle. Blank cells stay, because each number gets the plate of its line.
 */
function pasteColumn(event: ClipboardEvent<HTMLElement>): void {
  const { target: input, clipboardData } = event;
  const cells = clipboardData
    .getData('text/plain')
    .replace(/\r?\n$/, '')
    .split(/\r?\n/);
  if (cells.length < 2 || !(input instanceof HTMLInputElement)) return;

  event.preventDefault();
  input.setRangeText(cells.join(','), input.selectionStart ?? 0, input.selectionEnd ?? 0, 'end');
  input.dispatchEvent(new Event('input', { bubbles: true }));
}

interface Props<Row extends BatchRow> {
  batch: Batch<object, Row>;
  /** The kind of record, such as "Tractor". */
  kind: string;
  isDisabled: boolean;
  canDelete?: (row: Row) => boolean;
  onEmptied?: () => void;
  children: (row: Row) => ReactNode;
}

export const BatchRows = observer(function BatchRows<Row extends BatchRow>({
  batch,
  kind,
  isDisabled,
  canDelete,
  onEmptied,
  children,
}: Props<Row>) {
  const confirm = useService(Confirm);

  const deleteTask = useTask({ policy: 'drop' }, function* (row: Row) {
    const title = `Delete ${kind.toLowerCase()} ${row.identifier ?? ''}?`;
    if (!row.record || !(yield* confirm.ask({ title, confirmLabel: 'Delete', isDestructive: true }))) return;

    row.serverErrors = errorObjectsOf(yield* failuresOf([row.record.destroyRecord()]));
    if (!row.record.isDestroyed) return;

    batch.remove(row);
    if (batch.rows.length === 0) onEmptied?.();
  });

  return (
    <>
      {batch.rows.map((row, index) => (
        <fieldset
          key={row.key}
          aria-label={`${kind} ${index + 1}`}
          onPaste={row.record ? undefined : pasteColumn}
          className="grid min-w-0 grid-cols-1 gap-3 rounded-card border bg-surface p-gutter"
        >
          {children(row)}
          <ServerErrors errors={row.serverErrors} />

          <div className="flex flex-wrap justify-end gap-2 empty:hidden">
            {batch.canSplit(row) && (
              <Btn
                size="sm"
                isDisabled={isDisabled}
                onClick={() => batch.split(row)}
              >{`Split into ${piecesOf(row.identifier).length}`}</Btn>
            )}
            {!row.record && batch.rows.length > 1 && (
              <Btn
                size="sm"
                variant="ghost"
                icon="times"
                isDisabled={isDisabled}
                onClick={() => batch.remove(row)}
              >
                Remove
              </Btn>
            )}
            {row.record && canDelete?.(row) && (
              <Btn
                size="sm"
                variant="ghost"
                icon="trash-alt"
                isDisabled={isDisabled}
                onClick={() => deleteTask.start(row)}
              >
                Delete
              </Btn>
            )}
          </div>
        </fieldset>
      ))}

      {!batch.rows[0]?.record && (
        <Btn icon="plus" className="justify-self-start" isDisabled={isDisabled} onClick={() => batch.add()}>
          Add Another
        </Btn>
      )}
    </>
  );
});
