import type { Run } from '@core/tasks/run';
import { countOf } from '@lib/text/pluralize';
import { ClickTaskButton } from '@ui/buttons/click-task-button';

/** Cancels the selected shifts of a list, and is busy until the last of them is done. */
export function BulkCancel({ count, onCancel }: { count: number; onCancel: () => Run<unknown> }) {
  return (
    <ClickTaskButton size="sm" icon="ban" tone="red" onClick={onCancel}>
      Cancel {countOf(count, 'Shift')}
    </ClickTaskButton>
  );
}
