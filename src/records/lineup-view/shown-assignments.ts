import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { loadShiftsOfJobs, reloadLineupShifts } from './queries';
import type { ViewLineupShift, ViewShift } from './shift';

/**
 * What the user saw of a shift. Several people assign and dispatch at the same time, so an old page must not undo what a
 * colleague did.
 */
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

/**
 * Call this when the user selects shifts. Call the function that it returns when they confirm: it returns the shifts that nobody
 * has changed since.
 */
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

/**
 * The same for lineup shifts. `truckerIds` has the trucker that each one should get. If a shift has that trucker already, it
 * counts as unchanged.
 */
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
