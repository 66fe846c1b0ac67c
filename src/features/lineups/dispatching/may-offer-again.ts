import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import type { LineupDispatch } from '@records/lineups/lineup-dispatch';
import { formerOffer } from '@records/shifts/offer-to-trucker';
import { Confirm } from '@ui/overlays/confirm';

const LINED_UP = 'lineup-dispatch-shifts.lineup-job-schedule-shift';
const OFFERS = [
  `${LINED_UP}.trucker`,
  `${LINED_UP}.job-schedule-shift.tender-job-schedule-shifts.broker-tender`,
];

/**
 * A dispatch that runs again offers all of its shifts that nobody has. Some may have been taken back from their trucker on purpose,
 * so the user is asked about those that were offered before.
 */
export function* mayOfferAgain(dispatch: LineupDispatch): Flow<boolean> {
  const [{ lineupDispatchShifts } = dispatch] = yield* dispatch
    .use(QueryAll)
    .byIds('lineup-dispatch', [dispatch.id], { include: OFFERS });

  const back = compact(lineupDispatchShifts.map((taken) => taken.lineupJobScheduleShift)).filter(
    ({ isReadyToDispatch, truckerId, jobScheduleShift: shift }) =>
      isReadyToDispatch &&
      truckerId &&
      shift &&
      !shift.cancelledAt &&
      formerOffer(shift.tenderJobScheduleShifts),
  );
  if (back.length === 0) return true;

  const truckers = uniq(back.map(({ trucker }) => trucker?.companyName ?? 'a trucker')).join(', ');
  return yield* dispatch.use(Confirm).ask({
    title: `Offer ${countOf(back.length, 'shift')} again?`,
    message: `Refused or cancelled before, and lined up with ${truckers} now. Trucks may come for all of them.`,
    confirmLabel: 'Run Again',
    cancelLabel: 'Not Yet',
  });
}
