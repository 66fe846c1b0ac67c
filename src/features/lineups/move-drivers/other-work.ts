import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { type Engagements, engagementsOf } from '@features/shifts/assigning/engagements';
import { OverlappingShiftsForShift } from '@features/shifts/assigning/overlapping-shifts-for-shift';
import { loadAbsences } from '@features/shifts/assigning/unavailabilities';
import type { TimedShift } from '@features/shifts/frame/shift';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
import { SHIFT_META } from '@records/lineup-view/queries';
import type { ViewShift } from '@records/lineup-view/shift';
import { USUAL_SHIFT_HOURS } from '@records/shifts/implied-times';

export type OtherWork = Engagements<TimedShift>;

interface Move {
  truckerId: Maybe<string>;
  driverId: Maybe<string>;
  startAt: Date;
  endAt: Date;
  branchId: Maybe<string>;
  /** The working shift that the driver leaves. */
  leftId?: string;
  /** The planned shift that the driver gets, once there is one. */
  shiftId?: string;
}

/**
 * What else keeps a driver busy who is to move. The shifts that wait for their trucker's answer count as drafts: a colleague may
 * have moved the driver a minute ago.
 */
export function* loadOtherWork(owner: Owner, move: Move): Flow<OtherWork> {
  const { truckerId, driverId, startAt } = move;
  if (!truckerId || !driverId) return { shifts: [], drafts: [], absences: [] };

  const accepted = yield* owner.use(OverlappingShiftsForShift).getAllForTrucker.perform(truckerId, startAt);
  const absences = yield* loadAbsences(owner, truckerId, move);
  const { shifts, drafts, ...rest } = engagementsOf('user', driverId, { shifts: accepted, absences });
  const waiting = yield* loadWaiting(owner, move);

  return {
    ...rest,
    shifts: shifts.filter(({ id }) => id !== move.leftId),
    drafts: [
      ...drafts,
      ...waiting.filter((shift) => shift.driverId === driverId && shift.id !== move.shiftId),
    ],
  };
}

/** Fails once for what a colleague has given a driver since the user was told. Whoever tries again knows of it. */
export function expectNoNewWork(work: OtherWork | undefined, known: OtherWork | undefined): void {
  const knownIds = idsOf(known);

  if (idsOf(work).some((id) => !knownIds.includes(id)))
    throw new ServerError([{ detail: 'Somebody else has just given this driver another shift.' }]);
}

const idsOf = (work: OtherWork | undefined) =>
  [...(work?.shifts ?? []), ...(work?.drafts ?? [])].map(({ id }) => id);

/** The branch's shifts at that time that no trucker has accepted yet. */
function* loadWaiting(owner: Owner, { startAt, endAt, branchId }: Move): Flow<ViewShift[]> {
  if (!branchId) return [];

  const shifts = yield* owner.use(QueryAll).perform('lineup-view-only.job-schedule-shift', {
    filter: {
      broker: branchId,
      'start-at-min': addHours(startAt, -USUAL_SHIFT_HOURS).toISOString(),
      'start-at-max': endAt.toISOString(),
      'on-accepted-broker-tender': false,
    },
    include: 'lineup-job-schedule-shift.driver',
    meta: SHIFT_META,
  });
  return shifts.filter(({ cancelledAt }) => !cancelledAt);
}
