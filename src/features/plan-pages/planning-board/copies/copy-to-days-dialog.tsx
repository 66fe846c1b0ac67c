import type { DayChoice } from '@features/plans/duplication/day-choice';
import { DayChoiceInput } from '@features/plans/duplication/day-choice-input';
import type { Job } from '@features/plans/duplication/use-planned-days';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';

interface Props {
  title: string;
  description: string;
  choice: DayChoice;
  job?: Job;
  copyTask: { isRunning: boolean; start: (days: string[]) => void };
  onClose: () => void;
  children?: ReactNode;
}

/** The dialog stays open while the copies are being made. */
export const CopyToDaysDialog = observer(function CopyToDaysDialog(props: Props) {
  const { title, description, choice, job, copyTask, onClose, children } = props;
  const days = choice.effectiveSelectedDays;

  return (
    <Dialog
      {...{ title, description }}
      onClose={() => copyTask.isRunning || onClose()}
      actions={
        <>
          <Btn isDisabled={copyTask.isRunning} onClick={onClose}>
            Cancel
          </Btn>
          <Btn
            variant="primary"
            isDisabled={days.length === 0}
            isPending={copyTask.isRunning}
            onClick={() => copyTask.start(days)}
          >
            {days.length > 0 ? `Copy to ${countOf(days.length, 'Day')}` : 'Copy'}
          </Btn>
        </>
      }
    >
      <div className="flex flex-col gap-3">
        <DayChoiceInput choice={choice} job={job} />
        {children}
      </div>
    </Dialog>
  );
});
