import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import type { Seen } from '@data/persistence/recheck';
import { saveValues } from '@data/persistence/save-values';
import { loadOtherWork, type OtherWork } from '@features/lineups/move-drivers/other-work';
import { DriverPicker } from '@features/record-controls/pickers/people-pickers';
import { useEngagementTexts } from '@features/shifts/assigning/use-engagement-texts';
import { addHours } from '@lib/dates/instant';
import { canWork } from '@lib/hauling/who-can-work';
import { formatJobName } from '@lib/labels/job-labels';
import { joinPresent } from '@lib/text/join';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import type { ViewLineupShift, ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';
import { zoneOf } from '@records/zones/zone-of';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { PlanShiftsPanelState } from '../plan-shifts-panel-state';

interface Props {
  panel: PlanShiftsPanelState;
  shift: Seen<ViewShift>;
  lineupShift: ViewLineupShift;
}

/** Names the driver of a shift that no trucker has accepted yet. The dispatch passes the driver on. */
export const AssignDriverDialog = observer(function AssignDriverDialog({ panel, shift, lineupShift }: Props) {
  const describe = useEngagementTexts();
  const formatWhen = useFormatWhen();
  const [readUnchanged] = useState(() => rememberShifts(panel, [shift]));

  const feedback = useFormValues({ suppressAutomatedShiftFeedback: true });
  const form = useForm({
    model: useFormValues(
      {
        driverId: lineupShift.driverId,
        isReadyToDispatch: lineupShift.isReadyToDispatch,
        notifyDriverOnLateShiftAssignment: lineupShift.notifyDriverOnLateShiftAssignment,
      },
      { isReadyToDispatch: lineupShift.isReadyToDispatch || panel.plan.isApproved },
    ),
    *submit(values): Flow {
      const [unchanged] = yield* readUnchanged();
      if (!unchanged) return;

      yield* saveValues(lineupShift, editsOf(values, lineupShift), { include: 'driver' });
      if (values.driverId) yield* saveValues(unchanged, feedback);
    },
    afterSubmit: () => panel.afterSaveTask.start([lineupShift]),
  });

  const { driverId } = form.model;
  const otherWork = useComputedTask(driverId, function* (id): Flow<OtherWork | undefined> {
    const { truckerId, jobScheduleShiftId } = lineupShift;
    const { startAt, endAt } = shift;
    if (!startAt) return undefined;

    return yield* loadOtherWork(panel, {
      truckerId,
      driverId: id,
      startAt,
      endAt: endAt ?? addHours(startAt, USUAL_SHIFT_HOURS),
      shiftId: jobScheduleShiftId ?? undefined,
    });
  }).current.value;

  return (
    <FormDialog
      form={form}
      title="Choose Driver"
      description={joinPresent(
        [
          formatJobName(panel.plan),
          formatWhen(shift.startAt, { timeZone: zoneOf(panel.plan) }),
          lineupShift.trucker?.companyName,
        ],
        ' · ',
      )}
      onClose={panel.closeDialog}
    >
      <DriverPicker
        {...form.field('driverId')}
        truckerId={lineupShift.truckerId}
        only={canWork}
        isClearable
        warning={otherWork && describe(otherWork).join(', ')}
      />
      <Checkbox
        {...form.field('isReadyToDispatch')}
        hint={!panel.plan.isApproved && 'The plan is not approved yet.'}
      />
      <Checkbox
        {...form.field('notifyDriverOnLateShiftAssignment', {
          label: 'Notify the driver if this comes late',
        })}
      />
      <Checkbox
        {...form.fieldOf(feedback, 'suppressAutomatedShiftFeedback', { label: 'No automated feedback' })}
      />
    </FormDialog>
  );
});
