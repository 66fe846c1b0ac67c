import { ServerError } from '@core/errors/server-error';
import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { Store } from '@data/store/store';
import { type Engagements, engagementsOf } from '@features/shifts/assigning/engagements';
import { loadFleetDay } from '@features/shifts/assigning/fleet-day';
import type { TimedShift } from '@features/shifts/frame/shift';
import { addHours } from '@lib/dates/instant';
import type { Maybe } from '@lib/values/presence';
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
 * What else keeps a driver busy who is to move. The shifts that wait for their trucker's answer count as drafts: a colleague may
 * have moved the driver a minute ago.
 */
export function* loadOtherWork(owner: Owner, move: Move): Flow<OtherWork> {
  const { truckerId, driverId } = move;
  if (!truckerId || !driverId) return { shifts: [], drafts: [], absences: [] };

  const day = yield* loadFleetDay(owner, truckerId, move);
  const { shifts, drafts, ...rest } = engagementsOf('user', driverId, day);

  return {
    ...rest,
    shifts: shifts.filter(({ id }) => id !== move.leftId),
    drafts: [...drafts, ...waitingFor(owner, driverId, move)],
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

/** The driver's shifts at that time that no trucker has accepted yet, among those that a lineup on the page shows. */
function waitingFor(owner: Owner, driverId: string, { startAt, endAt, shiftId }: Move): ViewShift[] {
  const earliest = addHours(startAt, -USUAL_SHIFT_HOURS);

  return owner
    .use(Store)
    .peekAll('lineup-view-only.job-schedule-shift')
    .filter(
      (shift) =>
        shift.driverId === driverId &&
        shift.id !== shiftId &&
        !shift.isAccepted &&
        !shift.cancelledAt &&
        !!shift.startAt &&
        shift.startAt >= earliest &&
        shift.startAt <= endAt,
    );
}
