import { errorObjectsOf, refusal, ServerError } from '@core/errors/server-error';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import { enteredIn, type Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { freeReleases } from '@records/shifts/free-releases';
import { isEndedTenderStatus } from '@records/tenders/tender-statuses';

type PlannedShift = RecordOf<'job-schedule-shift'>;
type Offer = RecordOf<'tender-job-schedule-shift'>;

/**
 * Fails if there is a time card. The server would not always refuse: the card is on the trucker's shift, not on the customer's
 * order.
 */
export function expectNoTimeCards(cards: readonly unknown[]): void {
  if (cards.length > 0)
    throw refusal('A shift that has a time card cannot be cancelled. Delete the card first.');
}

/** Takes back one offer. The planned shift stays, and can be offered to somebody else. */
export function* cancelOffer(offer: Offer, values: { skipTruckerNotifications?: boolean } = {}): Flow {
  // The driver may have made a time card since the page was loaded. Users who may not read time cards can still cancel.
  expectNoTimeCards(yield* orIfRefused((offer.brokerShift ?? offer).reloadRelationship('timeCards'), []));
  yield* withdraw(offer, values);
  yield* freeReleases(offer, [offer.jobScheduleShiftId]);
}

/** Cancels a planned shift with all its offers, or deletes a shift that was never offered. Fails if the shift has a time card. */
export function* cancelShift(shift: PlannedShift): Flow {
  // The store may lack some offers. Without them, an offered shift would look like one that can be deleted.
  yield* shift.reload({
    include: 'tender-job-schedule-shifts.tender,tender-job-schedule-shifts.time-cards',
  });
  const offers = shift.tenderJobScheduleShifts;

  expectNoTimeCards(offers.flatMap((offer) => offer.idsOf('timeCards')));

  if (offers.length === 0) {
    yield* shift.destroyRecord();
    return;
  }

  // When the customer's order is cancelled, the server also cancels the offers to truckers.
  const open = offers.filter(({ cancelledAt }) => !cancelledAt);
  const orders = open.filter(({ tender }) => tender?.isA('customer-tender'));
  // A trucker who has refused the shift has nothing to cancel, and would only get a notice.
  const standing = open.filter(({ tender }) => !isEndedTenderStatus(tender?.status));
  for (const offer of orders.length > 0 ? orders : standing) {
    yield* withdraw(offer);
    yield* offer.reload();
  }

  yield* saveValues(shift, { cancelledAt: shift.use(Clock).now() }, { overrulesOthers: true });
  yield* freeReleases(shift, [shift.id]);
}

/** Cancels one offer. A form does not remember this record, because its next try could then point it at another offer. */
function* withdraw(offer: Offer, values = {}): Flow {
  const cancellation = offer.use(Store).create('tender-job-schedule-shift-cancellation');
  yield* enteredIn(undefined, () => saveValues(cancellation, { ...values, tenderJobScheduleShift: offer }));
}

/** Cancels planned shifts on pages where no form shows a refusal. A notice shows it. Returns whether the shift was cancelled. */
export class ShiftCanceller extends Service {
  readonly cancelJobScheduleShiftTask = task(this, function* (shift: PlannedShift): Flow<boolean> {
    try {
      yield* cancelShift(shift);
      return true;
    } catch (failure) {
      if (!(failure instanceof ServerError)) throw failure;

      for (const { detail } of errorObjectsOf(failure)) this.use(FlashMessages).error(detail);
      return false;
    }
  });
}
