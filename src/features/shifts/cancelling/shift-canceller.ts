import { errorObjectsOf, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';

type PlannedShift = RecordOf<'job-schedule-shift'>;

/** The card is on the trucker's shift, so the server may well take back the customer's order. */
export function expectNoTimeCards(cards: readonly unknown[]): void {
  if (cards.length > 0)
    throw new ServerError([
      { detail: 'A shift that has a time card cannot be cancelled. Delete the card first.' },
    ]);
}

export class ShiftCanceller extends Service {
  /**
   * Cancels a planned shift with the customer's orders for it, or deletes one that was never tendered. One that was
   * worked stays. Returns whether that went through. A failure is flashed and ends it where it stands, and another try goes on from there.
   */
  cancelJobScheduleShiftTask = task(this, function* (shift: Maybe<PlannedShift>): Flow<boolean> {
    if (!shift || shift.isDeleted) return false;

    try {
      yield* this.cancel(shift);
      return true;
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;

      for (const { detail } of errorObjectsOf(failure)) this.use(FlashMessages).error(detail);
      return false;
    }
  });

  private *cancel(shift: PlannedShift): Flow {
    // What the store holds may be incomplete, and a tendered shift must not pass for one that can be deleted.
    yield* shift.reload({
      include: 'tender-job-schedule-shifts.tender,tender-job-schedule-shifts.time-cards',
    });
    const offers = shift.tenderJobScheduleShifts;

    expectNoTimeCards(offers.flatMap((offer) => offer.idsOf('timeCards')));

    if (offers.length === 0) {
      yield* shift.destroyRecord();
      return;
    }

    for (const offer of offers.filter(
      ({ tender, cancelledAt }) => tender?.isA('customer-tender') && !cancelledAt,
    )) {
      yield* saveValues(
        this.use(Store).create('tender-job-schedule-shift-cancellation', { tenderJobScheduleShift: offer }),
      );
      yield* offer.reload();
    }

    yield* saveValues(shift, { cancelledAt: this.use(Clock).now() }, { overrulesOthers: true });
  }
}
