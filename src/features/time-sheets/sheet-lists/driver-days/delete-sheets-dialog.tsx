import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { toTheEnd } from '@data/persistence/to-the-end';
import { tryDelete } from '@data/persistence/try-save';
import { stillDeletable } from '@features/time-sheets/sheet-form/still-deletable';
import { toggled } from '@lib/lists/membership';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type DriverDay, titleOf } from './driver-days';

interface Props {
  /** The driver days whose sheets may still be deleted. All are chosen at first. */
  days: readonly DriverDay[];
  onClose: () => void;
}

export const DeleteSheetsDialog = observer(function DeleteSheetsDialog({ days, onClose }: Props) {
  const [ticked, setTicked] = useState(days);
  // After a refusal, those that were deleted are no longer offered.
  const chosen = ticked.filter((day) => days.includes(day));

  const queryAll = useService(QueryAll);
  const deleteTask = useTask({ policy: 'drop' }, function* (): Flow {
    const sheets = compact(chosen.map((day) => day.timeSheet));
    const areDeleted = yield* toTheEnd(queryAll, function* () {
      return yield* tryDelete(yield* stillDeletable(queryAll, sheets));
    });
    if (areDeleted) onClose();
  });

  return (
    <Dialog
      title="Delete Time Sheets"
      description="Time sheets that have not been submitted yet. This cannot be undone."
      staysOpen={deleteTask.isRunning}
      onClose={onClose}
      actions={
        <>
          <Btn isDisabled={deleteTask.isRunning} onClick={onClose}>
            Cancel
          </Btn>
          <Btn
            variant="danger"
            isDisabled={chosen.length === 0}
            isPending={deleteTask.isRunning}
            onClick={() => deleteTask.start()}
          >
            Delete {countOf(chosen.length, 'Time Sheet')}
          </Btn>
        </>
      }
    >
      <div className="grid grid-cols-1 gap-2">
        {days.map((day) => (
          <Checkbox
            key={day.id}
            label={titleOf(day)}
            value={chosen.includes(day)}
            onChange={() => setTicked(toggled(chosen, day))}
          />
        ))}
      </div>
    </Dialog>
  );
});
