import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import type { Seen } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { loadShiftsOfJobs } from '@records/lineup-view/queries';
import type { ViewShift } from '@records/lineup-view/shift';
import { rememberShifts } from '@records/lineup-view/shown-assignments';
import { standingOffer } from '@records/shifts/offer-to-trucker';
import { followUp } from '@ui/forms/follow-up';

type LineupShift = RecordOf<'lineup-job-schedule-shift'>;
type Dispatch = RecordOf<'lineup-dispatch'>;

/** Polls for five minutes at most. */
const FOLLOW = { every: 2000, mostPasses: 150, isGated: false };

const OFFERS_OF_SHIFTS =
  'lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift.tender-job-schedule-shifts.broker-tender';

/** Offers shifts again that a trucker has refused, or that were taken back. They go to the truckers with whom they are lined up now. */
export class NewOffers extends Service {
  /**
   * Offers these shifts again, unless a colleague has changed them since the user saw them. Offers that the user made before go
   * out first.
   */
  readonly offerAgain = (shifts: readonly Seen<ViewShift>[]): Run<void> =>
    this.offerTask.performUnlinked(rememberShifts(this, shifts));

  /** Runs in a service, so that it goes on when the user leaves the page. */
  private readonly offerTask = task(
    this,
    { policy: 'enqueue' },
    function* (readUnchanged: () => Flow<ViewShift[]>): Flow {
      const shifts = yield* readUnchanged();
      const lineupShifts = yield* this.use(QueryAll).byIds(
        'lineup-job-schedule-shift',
        compact(shifts.map(({ lineupJobScheduleShiftId: id }) => id)),
        { include: 'lineup-dispatch-shift,trucker' },
      );

      const shiftsByDispatchId = groupToMap(
        lineupShifts,
        (each) => each.lineupDispatchShift?.lineupDispatchId,
      );
      const dispatches = yield* this.use(QueryAll).byIds(
        'lineup-dispatch',
        compact([...shiftsByDispatchId.keys()]),
        { include: OFFERS_OF_SHIFTS },
      );
      for (const dispatch of dispatches)
        yield* this.offer(dispatch, shiftsByDispatchId.get(dispatch.id) ?? []);

      yield* followUp(this, () => loadShiftsOfJobs(this, uniq(compact(shifts.map(({ jobId }) => jobId)))));
    },
  );

  private *offer(dispatch: Dispatch, lineupShifts: readonly LineupShift[]): Flow {
    if (dispatch.isPending) {
      this.use(FlashMessages).warning('Their dispatch is still under way. Try again in a moment.');
      return;
    }

    const others = compact(dispatch.lineupDispatchShifts.map((taken) => taken.lineupJobScheduleShift)).filter(
      (other) =>
        !lineupShifts.includes(other) &&
        other.isReadyToDispatch &&
        !standingOffer(other.jobScheduleShift?.tenderJobScheduleShifts ?? []),
    );
    const run = () => this.runAgain(dispatch, lineupShifts);

    // If other shifts are held back, the user is warned before closing the window, because those shifts must be ready again
    // afterwards.
    yield* others.length === 0 ? run() : toTheEnd(this, () => this.holdBack(others, run));
  }

  /** Runs the dispatch again while the other shifts are marked as not ready. Otherwise it would offer those, too. */
  private *holdBack(others: readonly LineupShift[], run: () => Flow<boolean>): Flow {
    const truckerIds = new Map(others.map(({ id, truckerId }) => [id, truckerId]));
    const hasEnded = !(yield* trySave(others, { isReadyToDispatch: false })) || (yield* run());

    const heldBack = hasEnded ? yield* orIfFailed(this.reread(others), undefined) : undefined;
    const unchanged = heldBack?.filter(
      (shift) => !shift.isReadyToDispatch && shift.truckerId === truckerIds.get(shift.id),
    );
    if (unchanged) yield* trySave(unchanged, { isReadyToDispatch: true }, { failureMessage: NOT_READY });
    else this.use(FlashMessages).warning(NOT_READY);
  }

  /**
   * Returns whether the dispatch has come to its end. The first run may have accepted the offers for their truckers. The next trucker
   * has not agreed yet, so this one only makes offers.
   */
  private *runAgain(dispatch: Dispatch, lineupShifts: readonly LineupShift[]): Flow<boolean> {
    const runsBefore = dispatch.fulfillmentCount;
    const onlyOffers = {
      autoOfferTruckerTenders: true,
      ...(dispatch.autoAcceptTruckerTenders && { autoAcceptTruckerTenders: false }),
    };
    const isQueued =
      (yield* trySave(lineupShifts, { isReadyToDispatch: true })) &&
      (yield* trySave(dispatch, onlyOffers)) &&
      (yield* queue(dispatch, lineupShifts));

    // Waits for a run that is newer than the last one. If the request got no response, the server may have started the run all the same.
    let hasEnded = false;
    yield* followUp(this, () =>
      poll(this, { ...FOLLOW, startsAtOnce: true, until: () => hasEnded }, function* () {
        yield* dispatch.reload();
        hasEnded = !dispatch.isPending && (!isQueued || dispatch.fulfillmentCount !== runsBefore);
      }),
    );

    return hasEnded;
  }

  private reread(shifts: readonly LineupShift[]) {
    return this.use(QueryAll).byIds(
      'lineup-job-schedule-shift',
      shifts.map(({ id }) => id),
      { include: 'trucker' },
    );
  }
}

const NOT_READY =
  'Other shifts of the same dispatch are no longer ready to dispatch. Set them ready once it has run.';

function queue(dispatch: Dispatch, lineupShifts: readonly LineupShift[]): Run<boolean> {
  const truckers = uniq(lineupShifts.map(({ trucker }) => trucker?.companyName ?? 'the trucker')).join(', ');
  const subject = lineupShifts.length === 1 ? 'The shift is' : `${countOf(lineupShifts.length, 'shift')} are`;

  return trySave(
    dispatch.use(Store).create('lineup-dispatch-fulfillment-clerk'),
    { lineupDispatch: dispatch },
    { successMessage: `${subject} being offered to ${truckers}.` },
  );
}
