import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { trySave } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { loadShiftsOfJobs } from '@records/lineup-view/queries';
import type { ViewShift } from '@records/lineup-view/shift';
import { standingOffer } from '@records/shifts/offer-to-trucker';

const FOLLOW = { every: 2000, mostPasses: 15, isGated: false };
const OFFERS_OF_SHIFTS =
  'lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift.tender-job-schedule-shifts.broker-tender';

/**
 * Offers a shift that came back to the trucker with whom it is lined up now. The dispatch that took it is run again, which would
 * also offer what else came back. So those shifts are held back until it is their turn.
 */
export function* offerAgain(owner: Owner, shift: ViewShift): Flow {
  const store = owner.use(Store);
  const lineupShift = yield* store.find('lineup-job-schedule-shift', shift.lineupJobScheduleShiftId ?? '', {
    include: 'lineup-dispatch-shift,trucker',
    reload: true,
  });
  const dispatchId = lineupShift.lineupDispatchShift?.lineupDispatchId;
  if (!dispatchId) return;

  const dispatch = yield* store.find('lineup-dispatch', dispatchId, {
    include: OFFERS_OF_SHIFTS,
    reload: true,
  });
  if (dispatch.isPending) {
    owner.use(FlashMessages).warning('Its dispatch is still under way. Try again in a moment.');
    return;
  }

  const heldBack = compact(dispatch.lineupDispatchShifts.map((taken) => taken.lineupJobScheduleShift)).filter(
    (other) =>
      other !== lineupShift &&
      other.isReadyToDispatch &&
      !standingOffer(other.jobScheduleShift?.tenderJobScheduleShifts ?? []),
  );

  const isPrepared =
    (yield* trySave(heldBack, { isReadyToDispatch: false })) &&
    (yield* trySave(lineupShift, { isReadyToDispatch: true })) &&
    (yield* trySave(dispatch, { autoOfferTruckerTenders: true }));
  if (!isPrepared) return;

  const isQueued = yield* trySave(
    store.create('lineup-dispatch-fulfillment-clerk'),
    { lineupDispatch: dispatch },
    { successMessage: `The shift is being offered to ${lineupShift.trucker?.companyName ?? 'the trucker'}.` },
  );
  if (!isQueued) return;

  yield* poll(owner, { ...FOLLOW, until: () => !shift.needsNewOffer }, () =>
    loadShiftsOfJobs(owner, compact([shift.jobId])),
  );
}
