import { refusal } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { canCheckIn } from '@features/shifts/check-in/check-in-rules';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { Clock } from '@platform/clock/clock';
import { checkCheckInTime } from '@records/shifts/check-in-window';
import { SessionUser } from '@session/user/session-user';
import { draftOf } from '@ui/forms/draft';

/**
 * Lets the office enter or correct a driver's check-in. A new one has no time yet. Otherwise, a user who only looks and presses
 * "Save" would check the driver in.
 */
export class CheckInDraft extends draftOf('service-event', ['occurredAt', 'note'], {
  from: ({ shift }: ShiftProps) => shift.readyToWorkServiceEvent,
}) {
  readonly validations: Validations = validations(this, () => ({
    occurredAt: [
      validates.presence(),
      validates.inline(() => checkCheckInTime(this.occurredAt, this.props.shift.startAt)),
    ],
  }));

  *save(): Flow {
    const { shift } = this.props;
    if (!shift.readyToWorkServiceEvent) {
      // The user may have opened the driver's next shift in place of today's. A check-in cannot be taken back.
      if (!canCheckIn(shift, { isAdmin: this.use(SessionUser).isAdmin, now: this.use(Clock).now() }))
        throw refusal('Check-in has not opened yet, so nothing was saved. Is this the right day?');

      yield* orIfFailed(shift.reloadRelationship('serviceEvents'), undefined);
      if (shift.readyToWorkServiceEvent)
        throw refusal('This shift has a check-in already. Save again to correct it.');
    }

    const checkIn =
      shift.readyToWorkServiceEvent ??
      this.use(Store).create('service-event', { kind: 'ready_to_work', tenderJobScheduleShiftId: shift.id });

    yield* saveValidValues(checkIn, this.changesTo(checkIn));
  }
}
