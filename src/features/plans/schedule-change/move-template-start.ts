import type { Flow } from '@core/tasks/run';
import { saveValidValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { addClockSeconds, clockSecondsBetween, type TimeOfDay } from '@lib/dates/time-of-day';
import type { Maybe } from '@lib/values/presence';
import { Clock } from '@platform/clock/clock';
import { startTimeOnDayOf } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';
import { movedTimes } from './shift-move';

/**
 * Gives a template another start time, and moves its trucks and crew by as much. Otherwise, plans that are made from it would have
 * their trucks at the former time. The server can only move the schedules of plans with a day.
 */
export function* moveTemplateStart({ app, id }: BaseModel, startTime: Maybe<TimeOfDay>): Flow {
  const template = yield* app.use(Store).find('job-production-plan', id, {
    reload: true,
    include: 'job-schedule-shifts,labor-requirements,equipment-requirements',
  });
  const now = app.use(Clock).now();
  const former = template.startTime && startTimeOnDayOf(now, template);

  yield* saveValidValues(template, { startTime });
  if (!former || !startTime) return;

  const zone = zoneOf(template);
  const seconds = clockSecondsBetween(former, startTimeOnDayOf(now, template), zone);
  const { jobScheduleShifts, laborRequirements, equipmentRequirements } = template;
  const places = [...laborRequirements, ...equipmentRequirements].filter(({ startAt }) => startAt);
  const moved = (at: Maybe<Date>) => at && addClockSeconds(at, seconds, zone);

  yield* trySave(jobScheduleShifts, (shift) => movedTimes(shift, seconds / 60));
  yield* trySave(places, ({ startAt, endAt }) => ({ startAt: moved(startAt), endAt: moved(endAt) }));
}
