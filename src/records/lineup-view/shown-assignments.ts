import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { recheck } from '@data/persistence/recheck';
import { uniq } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import { loadShiftsOfJobs, reloadLineupShifts } from './queries';
import type { ViewLineupShift, ViewShift } from './shift';

/** Several people assign and dispatch in one evening, and none of them may overrule another by an old page. */
interface Assignment {
  truckerId: Maybe<string>;
  isDispatched: boolean;
}

function assignmentOf(linedUp: Maybe<ViewLineupShift>): Assignment {
  return { truckerId: linedUp?.truckerId ?? null, isDispatched: !!linedUp?.hasLineupDispatchShift };
}

function changeSince(shown: Assignment | undefined, linedUp: Maybe<ViewLineupShift>): string | undefined {
  const { truckerId, isDispatched } = assignmentOf(linedUp);

  if (isDispatched && !shown?.isDispatched) return 'dispatched';
  if (!shown || truckerId === shown.truckerId) return undefined;
  if (!truckerId) return 'without its trucker';
  return shown.truckerId ? 'given to another trucker' : 'given to a trucker';
}

/** Call it when the user picks the shifts, and the result when they have decided: it returns those that are still as they were. */
export function rememberShifts(
  owner: Pick<Owner, 'use'>,
  shifts: readonly ViewShift[],
): () => Flow<ViewShift[]> {
  const shown = new Map(shifts.map((shift) => [shift.id, assignmentOf(shift.lineupJobScheduleShift)]));

  return () =>
    recheck(owner, shifts, {
      noun: 'shift',
      load: () => loadShiftsOfJobs(owner, uniq(compact(shifts.map(({ jobId }) => jobId)))),
      whyNot: ({ id, cancelledAt, lineupJobScheduleShift }) =>
        cancelledAt ? 'cancelled' : changeSince(shown.get(id), lineupJobScheduleShift),
    });
}

/** The same for lineup shifts, each with the trucker whom it is to get. One that has that trucker by now suits too. */
export function rememberLineupShifts(
  owner: Pick<Owner, 'use'>,
  shifts: readonly Maybe<ViewLineupShift>[],
  truckerIds: ReadonlyMap<string, string | null>,
): () => Flow<ViewLineupShift[]> {
  const shown = new Map(
    compact(shifts).map((shift) => [shift.id, { ...assignmentOf(shift), isDispatched: false }]),
  );

  return () =>
    recheck(
      owner,
      [...truckerIds.keys()].map((id) => ({ id })),
      {
        noun: 'shift',
        load: (ids) => reloadLineupShifts(owner, ids),
        whyNot: (shift) =>
          shift.truckerId !== truckerIds.get(shift.id) && changeSince(shown.get(shift.id), shift),
      },
    );
}
