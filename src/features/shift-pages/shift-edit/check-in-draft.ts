import { ServerError } from '@core/errors/server-error';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { orIfFailed } from '@data/loading/or-if-refused';
import { saveValidValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { ShiftProps } from '@features/shifts/frame/shift';
import { checkCheckInTime } from '@records/shifts/check-in-window';
import { draftOf } from '@ui/forms/draft';

/** Lets the office enter or correct a driver's check-in. */
export class CheckInDraft extends draftOf('service-event', ['occurredAt', 'note'], {
  from: ({ shift }: ShiftProps) => shift.readyToWorkServiceEvent,
  defaults: ({ shift }) => ({ occurredAt: shift.startAt }),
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
      yield* orIfFailed(shift.reloadRelationship('serviceEvents'), undefined);
      if (shift.readyToWorkServiceEvent)
        throw new ServerError([{ detail: 'This shift has a check-in already. Save again to correct it.' }]);
    }

    const checkIn =
      shift.readyToWorkServiceEvent ??
      this.use(Store).create('service-event', { kind: 'ready_to_work', tenderJobScheduleShiftId: shift.id });

    yield* saveValidValues(checkIn, this.changesTo(checkIn));
  }
}
