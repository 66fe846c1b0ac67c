import type { Owner } from '@core/services/owner';
import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { QueryAll } from '@data/loading/query-all';
import type { Seen } from '@data/persistence/recheck';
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

const FOLLOW = { every: 2000, mostPasses: 15, isGated: false };
const OFFERS_OF_SHIFTS =
  'lineup-dispatch-shifts.lineup-job-schedule-shift.job-schedule-shift.tender-job-schedule-shifts.broker-tender';

/** Offers shifts that came back to the truckers with whom they are lined up now. */
export class NewOffers extends Service {
  /** Each shift as the user sees it now, although other offers may have to go out first. */
  readonly offerAgain = (shifts: readonly Seen<ViewShift>[]): Run<void> =>
    this.offerTask.performUnlinked(rememberShifts(this, shifts));

  /** In a service, so that no shift is held back in vain when the user leaves. */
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

      const ofDispatches = groupToMap(lineupShifts, (each) => each.lineupDispatchShift?.lineupDispatchId);
      const dispatches = yield* this.use(QueryAll).byIds(
        'lineup-dispatch',
        compact([...ofDispatches.keys()]),
        {
          include: OFFERS_OF_SHIFTS,
        },
      );
      const heldBack: LineupShift[] = [];
      let isQueued = false;
      for (const dispatch of dispatches)
        if (yield* runAgain(this, dispatch, ofDispatches.get(dispatch.id) ?? [], heldBack)) isQueued = true;

      const until = () => !isQueued || !shifts.some((shift) => shift.needsNewOffer);
      yield* followUp(this, () =>
        poll(this, { ...FOLLOW, until }, () =>
          loadShiftsOfJobs(this, uniq(compact(shifts.map(({ jobId }) => jobId)))),
        ),
      );

      yield* trySave(
        heldBack.filter((shift) => !shift.isReadyToDispatch),
        { isReadyToDispatch: true },
        { failureMessage: 'Other shifts of the same dispatch are no longer ready to dispatch.' },
      );
    },
  );
}

/** A dispatch also offers what else came back to it. So those shifts join `heldBack`, and are not ready until the offer is out. */
function* runAgain(
  owner: Owner,
  dispatch: RecordOf<'lineup-dispatch'>,
  lineupShifts: readonly LineupShift[],
  heldBack: LineupShift[],
): Flow<boolean> {
  if (dispatch.isPending) {
    owner.use(FlashMessages).warning('Their dispatch is still under way. Try again in a moment.');
    return false;
  }

  const others = compact(dispatch.lineupDispatchShifts.map((taken) => taken.lineupJobScheduleShift)).filter(
    (other) =>
      !lineupShifts.includes(other) &&
      other.isReadyToDispatch &&
      !standingOffer(other.jobScheduleShift?.tenderJobScheduleShifts ?? []),
  );

  heldBack.push(...others);
  const isPrepared =
    (yield* trySave(others, { isReadyToDispatch: false })) &&
    (yield* trySave(lineupShifts, { isReadyToDispatch: true })) &&
    (yield* trySave(dispatch, { autoOfferTruckerTenders: true }));
  if (!isPrepared) return false;

  const truckers = uniq(lineupShifts.map(({ trucker }) => trucker?.companyName ?? 'the trucker')).join(', ');
  const subject = lineupShifts.length === 1 ? 'The shift is' : `${countOf(lineupShifts.length, 'shift')} are`;
  return yield* trySave(
    owner.use(Store).create('lineup-dispatch-fulfillment-clerk'),
    { lineupDispatch: dispatch },
    { successMessage: `${subject} being offered to ${truckers}.` },
  );
}
