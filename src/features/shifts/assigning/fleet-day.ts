import type { Owner } from '@core/services/owner';
import type { Flow, Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import type { Maybe } from '@lib/values/presence';
import type { Shift } from '../frame/shift';
import type { FleetDay } from './engagements';
import { OverlappingShiftsForShift } from './overlapping-shifts-for-shift';
import { loadFleetAbsences } from './unavailabilities';

interface Time {
  startAt: Maybe<Date>;
  endAt: Maybe<Date>;
}

/**
 * Loads the shifts and absences of a trucker's drivers and trailers around a time. If they cannot be read, any of them can be
 * chosen.
 */
export function* loadFleetDay(
  owner: Owner,
  truckerId: Maybe<string>,
  time: Time,
  loadShifts = (startAt: Date, id: string): Run<Shift[]> =>
    owner.use(OverlappingShiftsForShift).getAllForTrucker.perform(id, startAt),
): Flow<FleetDay<Shift>> {
  const { startAt } = time;
  if (!truckerId || !startAt) return { shifts: [], absences: [] };

  const { shifts, absences } = yield* all({
    shifts: spawn(owner, () => orIfFailed(loadShifts(startAt, truckerId), undefined)),
    absences: spawn(owner, () => orIfFailed(loadFleetAbsences(owner, truckerId, time), undefined)),
  });
  return { startAt, shifts: shifts ?? [], absences: absences ?? [], isUnsure: !shifts || !absences };
}
