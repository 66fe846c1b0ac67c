import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { saveValues } from '@data/persistence/save-values';
import { addClockSeconds } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';
import { zoneOf } from '@records/zones/zone-of';

type Shift = RecordOf<'job-schedule-shift'>;
type Times = Pick<Shift, 'startAt' | 'endAt' | 'startAtMin' | 'startAtMax'>;

/** A shift's times, moved on its clock: 1,440 minutes are a day, also when the clocks change. */
export function movedTimes(shift: Shift, minutes: number, from: Times = shift): Times {
  const moved = (at: Maybe<Date>) => (at ? addClockSeconds(at, minutes * 60, zoneOf(shift)) : null);

  return {
    startAt: moved(from.startAt),
    endAt: moved(from.endAt),
    startAtMin: moved(from.startAtMin),
    startAtMax: moved(from.startAtMax),
  };
}

/** Moves a plan's live shifts without the plan. It counts from the times that it first saw, so a retry moves none twice. */
export class ShiftMove {
  readonly #origins;

  constructor(shifts: readonly Shift[]) {
    this.#origins = shifts
      .filter((shift) => !shift.cancelledAt)
      .map((shift) => {
        const { startAt, endAt, startAtMin, startAtMax } = shift;
        return { shift, times: { startAt, endAt, startAtMin, startAtMax } };
      });
  }

  preview(minutes: number): ScheduleChangeEntry[] {
    return this.#origins.map(({ shift, times }) => ({
      class_name: 'JobScheduleShift',
      attribute: 'start_at',
      before: times.startAt?.toISOString() ?? null,
      after: movedTimes(shift, minutes, times).startAt?.toISOString() ?? null,
    }));
  }

  *save(minutes: number): Flow {
    for (const { shift, times } of this.#origins) yield* saveValues(shift, movedTimes(shift, minutes, times));
  }
}
