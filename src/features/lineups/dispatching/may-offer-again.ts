import type { Flow } from '@core/tasks/run';
import { assignmentsOf } from '@features/shifts/rows/assignment-of';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { loadShiftsOfJobs } from '@records/lineup-view/queries';
import type { LineupDispatch } from '@records/lineups/lineup-dispatch';
import { standingOffer } from '@records/shifts/offer-to-trucker';
import { Confirm } from '@ui/overlays/confirm';

/**
 * Running a dispatch again can offer a shift to the trucker from whom it came back. It also orders a truck although the customer
 * has cancelled the order. A truck might then come for the shift, so this asks the user first. If the dispatch accepts for its
 * truckers, this also asks about truckers who were chosen later, because they may not have agreed.
 */
export function* mayOfferAgain(dispatch: LineupDispatch): Flow<boolean> {
  if (!dispatch.autoOfferTruckerTenders) return true;

  const accepts = dispatch.autoAcceptTruckerTenders;
  const taken = compact(dispatch.lineupDispatchShifts.map((each) => each.lineupJobScheduleShift));
  const jobIds = uniq(compact(taken.map(({ jobScheduleShift }) => jobScheduleShift?.jobId)));
  const shifts = yield* loadShiftsOfJobs(dispatch, jobIds);
  const back = shifts.filter(
    ({
      cancelledAt,
      isAssignedALineup,
      isLinedUpAsBefore,
      isOrderCancelled,
      lineupJobScheduleShift: linedUp,
      tenderJobScheduleShifts: offers,
    }) =>
      !cancelledAt &&
      !standingOffer(offers) &&
      (isLinedUpAsBefore || isOrderCancelled || (accepts && isAssignedALineup)) &&
      linedUp?.isReadyToDispatch &&
      taken.some(({ id }) => id === linedUp.id),
  );
  if (back.length === 0) return true;

  const count = countOf(back.length, 'shift');
  return yield* dispatch.use(Confirm).ask({
    title: accepts ? `Accept ${count} for the truckers?` : `Offer ${count} again?`,
    message: `${accepts ? 'Not offered yet, refused' : 'Refused'}, taken back or no longer ordered: ${assignmentsOf(back)}`,
    confirmLabel: 'Run Again',
    cancelLabel: 'Not Yet',
  });
}
