import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { loadShiftsOfJobs, reloadLineupShifts } from './queries';
import type { ViewLineupShift, ViewShift } from './shift';

/** Several people assign and dispatch in one evening, and none of them may overrule another by an old page. */
interface Assignment {
  isLinedUp: boolean;
  truckerId: Maybe<string>;
  isDispatched: boolean;
}

function assignmentOf(linedUp: Maybe<ViewLineupShift>): Assignment {
  return {
    isLinedUp: !!linedUp,
    truckerId: linedUp?.truckerId ?? null,
    isDispatched: !!linedUp?.hasLineupDispatchShift,
  };
}

function changeSince(shown: Assignment | undefined, linedUp: Maybe<ViewLineupShift>): string | undefined {
  const { truckerId, isDispatched } = assignmentOf(linedUp);

  if (isDispatched && !shown?.isDispatched) return 'dispatched';
  if (shown?.isLinedUp && !linedUp) return 'off the lineup';
  if (!shown || truckerId === shown.truckerId) return undefined;
  if (!truckerId) return 'without its trucker';
  return shown.truckerId ? 'given to another trucker' : 'given to a trucker';
}

/** Call it when the user picks the shifts, and the result when they have decided: it returns those that are still as they were. */
export function rememberShifts(
  owner: Pick<Owner, 'use'>,
  shifts: readonly Seen<ViewShift>[],
): () => Flow<ViewShift[]> {
  const shown = asShown(shifts, ({ lineupJobScheduleShift, isAccepted, needsNewOffer }) => ({
    ...assignmentOf(lineupJobScheduleShift),
    isAccepted,
    needsNewOffer,
  }));

  return () =>
    recheck(owner, shown, {
      noun: 'shift',
      load: () => loadShiftsOfJobs(owner, uniq(compact(shifts.map(({ jobId }) => jobId)))),
      whyNot({ cancelledAt, isAccepted, needsNewOffer, lineupJobScheduleShift }, before) {
        if (cancelledAt) return 'cancelled';
        if (isAccepted && !before.isAccepted) return 'accepted by its trucker';
        if (before.needsNewOffer && !needsNewOffer) return 'offered again';
        return changeSince(before, lineupJobScheduleShift);
      },
    });
}

/** Does the same for lineup shifts, each with the trucker that it is to get. A shift that has this trucker by now counts as unchanged. */
export function rememberLineupShifts(
  owner: Pick<Owner, 'use'>,
  shifts: readonly Maybe<ViewLineupShift>[],
  truckerIds: ReadonlyMap<string, string | null>,
): () => Flow<ViewLineupShift[]> {
  const held = asShown(compact(shifts), (shift) => ({ ...assignmentOf(shift), isDispatched: false }));
  const shown = new Map([...truckerIds].map(([id, truckerId]) => [id, { truckerId, before: held.get(id) }]));

  return () =>
    recheck(owner, shown, {
      noun: 'shift',
      load: (ids) => reloadLineupShifts(owner, ids),
      whyNot: (shift, { truckerId, before }) => shift.truckerId !== truckerId && changeSince(before, shift),
    });
}
