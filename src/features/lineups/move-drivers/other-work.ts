import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { type Engagements, engagementsOf } from '@features/shifts/assigning/engagements';
import { loadFleetDay } from '@features/shifts/assigning/fleet-day';
import type { TimedShift } from '@features/shifts/frame/shift';
import { addHours } from '@lib/dates/instant';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { ViewShift } from '@records/lineup-view/shift';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';

export type OtherWork = Engagements<TimedShift>;

interface Move {
  truckerId: Maybe<string>;
  driverId: Maybe<string>;
  startAt: Date;
  endAt: Date;
  /** The working shift that the driver leaves. */
  leftId?: string;
  /** The planned shift that the driver gets, once there is one. */
  shiftId?: string;
}

/**
 * Loads the other shifts and absences of a driver who is about to move. Shifts that wait for the trucker's answer count as
 * drafts, because a colleague may have moved the driver a minute ago.
 */
export function* loadOtherWork(owner: Owner, move: Move): Flow<OtherWork> {
  const { truckerId, driverId } = move;
  if (!truckerId || !driverId) return { shifts: [], drafts: [], absences: [] };

  const { day, offered, linedUp } = yield* all({
    day: spawn(owner, () => loadFleetDay(owner, truckerId, move)),
    offered: spawn(owner, () => orIfFailed(loadOffered(owner, truckerId, move), undefined)),
    linedUp: spawn(owner, () => orIfFailed(loadLinedUp(owner, driverId), [])),
  });
  const driver = owner.use(Store).peek('user', driverId) ?? { id: driverId };
  const { shifts, drafts, isUnsure, ...rest } = engagementsOf('user', driver, day);
  const waiting = [...(offered ?? []), ...linedUp, ...shownUnaccepted(owner)].filter((shift) =>
    isOfMove(shift, move),
  );

  return {
    ...rest,
    shifts: shifts.filter(({ id }) => id !== move.leftId),
    drafts: [...drafts, ...uniqBy(waiting, ({ id }) => id)],
    isUnsure: isUnsure || !offered,
  };
}

type PlannedShift = ViewShift | RecordOf<'job-schedule-shift'>;

const earliestOf = ({ startAt }: Move) => addHours(startAt, -USUAL_SHIFT_HOURS);

/** Whether a planned shift is drafted for this driver at the time of the move. */
function isOfMove({ id, startAt, cancelledAt, lineupJobScheduleShift }: PlannedShift, move: Move): boolean {
  return (
    lineupJobScheduleShift?.driverId === move.driverId &&
    id !== move.shiftId &&
    !cancelledAt &&
    !!startAt &&
    startAt >= earliestOf(move) &&
    startAt <= move.endAt
  );
}

/**
 * Loads the shifts that are offered to this trucker for that time and not answered yet, from all lineups. Each driver's move loads them
 * again, because a colleague may have sent an offer seconds ago.
 */
function* loadOffered(owner: Owner, truckerId: string, move: Move): Flow<PlannedShift[]> {
  const tenders = yield* owner.use(QueryAll).perform('broker-tender', {
    filter: {
      status: 'offered',
      'start-at-min': earliestOf(move).toISOString(),
      'start-at-max': move.endAt.toISOString(),
      seller: truckerId,
    },
    include: 'tender-job-schedule-shifts.job-schedule-shift.lineup-job-schedule-shift.driver',
  });
  const offers = tenders.flatMap((tender) => tender.tenderJobScheduleShifts);

  return compact(offers.map((offer) => (offer.cancelledAt ? null : offer.jobScheduleShift)));
}

/** Loads the shifts for which a colleague has named this driver on a lineup that was not dispatched yet. The page may not show them. */
function* loadLinedUp(owner: Owner, driver: string): Flow<PlannedShift[]> {
  const linedUp = yield* owner.use(QueryAll).perform('lineup-job-schedule-shift', {
    filter: { driver, without_lineup_dispatch_shift: true },
    include: 'driver,job-schedule-shift.accepted-broker-tender-job-schedule-shift',
    // Loads only the newest, because some shifts of last year were never sent out. A server that does not know the filter would
    // return the shifts of all drivers.
    sort: '-id',
    loadSinglePage: true,
    only: ({ driverId }) => driverId === driver,
  });
  const shifts = compact(linedUp.map(({ jobScheduleShift }) => jobScheduleShift));

  return shifts.filter((shift) => !shift.acceptedBrokerTenderJobScheduleShiftId);
}

/** Returns the shifts of the lineups on the page that were not offered yet. */
const shownUnaccepted = (owner: Owner) =>
  owner
    .use(Store)
    .peekAll('lineup-view-only.job-schedule-shift')
    .filter((shift) => !shift.isAccepted);
