import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { failuresOf } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { addClockSeconds } from '@lib/dates/time-of-day';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';
import { zoneOf } from '@records/zones/zone-of';

type Shift = RecordOf<'job-schedule-shift'>;
type Times = Pick<Shift, 'startAt' | 'endAt' | 'startAtMin' | 'startAtMax'>;

/**
 * A shift's times, moved on its clock: 1,440 minutes are a day, also when the clocks change. A time that the shift lacks is left out,
 * because a colleague may have set it since.
 */
export function movedTimes(shift: Shift, minutes: number, from: Times = shift): Partial<Times> {
  const { startAt, endAt, startAtMin, startAtMax } = from;

  return Object.fromEntries(
    Object.entries({ startAt, endAt, startAtMin, startAtMax }).flatMap(([name, at]) =>
      at ? [[name, addClockSeconds(at, minutes * 60, zoneOf(shift))]] : [],
    ),
  );
}

/** Moves a plan's shifts without the plan. It counts from the times that it saw first, so a retry moves no shift twice. */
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

  /** Tries every shift before it fails. Otherwise, one that the server refuses would keep the others from moving. */
  *save(minutes: number): Flow {
    const [failure] = yield* failuresOf(
      this.#origins.map(({ shift, times }) => saveValues(shift, movedTimes(shift, minutes, times))),
    );
    if (failure) throw failure;
  }
}
