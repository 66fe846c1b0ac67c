import { useTask } from '@core/views/use-task';
import { useViewState } from '@core/views/use-view-state';
import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { DayChoice } from '@features/plans/duplication/day-choice';
import { DayChoiceInput } from '@features/plans/duplication/day-choice-input';
import { formatDay } from '@lib/dates/format-in-zone';
import { countOf } from '@lib/text/pluralize';
import { ServerErrors } from '@ui/errors/server-errors';
import { Checkbox } from '@ui/inputs/checkbox';
import { ApplyBtn } from '@ui/overlays/apply-btn';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { useCrewBoard } from '../board-context';
import { JobSiteStartInput } from '../bulk/job-site-start-input';
import { DayCopies } from './day-copies';

/** Copies a plan to several days. Refused days stay selected, so that another try makes no second copy of the others. */
export const ClonePlanDialog = observer(function ClonePlanDialog({
  plan,
  onClose,
}: {
  plan: CrewPlan;
  onClose: () => void;
}) {
  const copies = useViewState(DayCopies, { board: useCrewBoard(), plan });
  const choice = useViewState(DayChoice, {});
  const [skipsOverlapping, setSkipsOverlapping] = useState(false);
  const [startTime, setStartTime] = useState<string | null>(null);
  const days = choice.effectiveSelectedDays;

  const cloneTask = useTask({ policy: 'drop' }, function* () {
    const refusedDays = yield* copies.duplicateMultipleDaysTask.perform(days, skipsOverlapping, startTime);

    if (refusedDays.length > 0) choice.setSelectedDays(refusedDays);
    else onClose();
  });

  return (
    <Dialog
      title="Clone Plan"
      description={plan.label}
      staysOpen={cloneTask.isRunning}
      onClose={onClose}
      actions={
        <ApplyBtn
          variant="primary"
          isDisabled={days.length === 0}
          isPending={cloneTask.isRunning}
          onClick={cloneTask.start}
        >
          {days.length > 0 ? `Clone to ${countOf(days.length, 'Day')}` : 'Clone'}
        </ApplyBtn>
      }
    >
      <div className="flex flex-col gap-3">
        <DayChoiceInput choice={choice} job={plan} />
        <JobSiteStartInput
          label="Start time at the job site"
          hint="The plan's own, unless you give another."
          isClearable
          plans={[plan]}
          value={startTime}
          onChange={setStartTime}
        />
        <Checkbox
          label="Leave out people who are booked on that day"
          hint="If a machine is booked, the copy gets no machines."
          value={skipsOverlapping}
          onChange={setSkipsOverlapping}
        />
        {copies.multiDayDuplicationErrors.map(({ day, errors }) => (
          <ServerErrors key={day} heading={formatDay(day, 'dddd, MMM D')} errors={errors} />
        ))}
      </div>
    </Dialog>
  );
});
