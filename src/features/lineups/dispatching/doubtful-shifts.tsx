import type { ViewLineupShift } from '@records/lineup-view/shift';
import { AlertBox } from '@ui/alerts/alert-box';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { observer } from 'mobx-react-lite';
import { holdBack, planNamesOf, planOf } from './dispatch-as-shown';

/**
 * Warns of shifts whose plan is on hold or not approved, but lets the user dispatch them. Somebody may have made them ready on purpose,
 * or before the plan was put on hold.
 */
export const DoubtfulShifts = observer(function DoubtfulShifts({
  waiting,
}: {
  waiting: readonly ViewLineupShift[];
}) {
  const doubtful = [
    { why: 'On hold', shifts: waiting.filter((shift) => planOf(shift)?.isOnHold) },
    { why: 'Not approved', shifts: waiting.filter((shift) => planOf(shift)?.isApproved === false) },
  ];

  return doubtful.map(
    ({ why, shifts }) =>
      shifts.length > 0 && (
        <AlertBox
          key={why}
          icon="pause"
          actions={
            <ClickTaskButton size="sm" onClick={() => holdBack(shifts)}>
              Hold Back
            </ClickTaskButton>
          }
        >
          {why}, but ready to go out: {planNamesOf(shifts)}
        </AlertBox>
      ),
  );
});
