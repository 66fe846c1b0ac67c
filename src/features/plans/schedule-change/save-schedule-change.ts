import { isOutage } from '@core/errors/server-error';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { settled } from '@core/tasks/waits';
import { orIfFailed } from '@data/loading/or-if-refused';
import { type SaveOptions, saveValues } from '@data/persistence/save-values';
import type { BaseModel } from '@data/records/base-model';
import { Store } from '@data/store/store';
import { addDays, type Day, dayOf, startOfDay } from '@lib/dates/day';
import { inZone } from '@lib/dates/instant';
import { addClockSeconds, clockSecondsBetween } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { zoneOf, type Placed } from '@records/zones/zone-of';
import type { ChangeStep, SkipChoices } from './schedule-change-rules';

type Movable = BaseModel &
  Placed & {
    readonly startOn: Maybe<Day>;
    readonly startTime: Maybe<string>;
    readonly explicitJobSiteStartOn?: Maybe<Day>;
    readonly explicitJobSiteStartTime: Maybe<string>;
  };

interface ScheduleChange extends ChangeStep, Partial<SkipChoices> {
  /** If this is true, the server only lists what would change. */
  skipPersistence: boolean;
}

/**
 * Moves a plan by the step's seconds on the clock. Use this for every plan that has a start time. If no response comes, the server may
 * have moved the plan all the same. So this reads the plan again, and succeeds if it has moved. Otherwise, its lowboys would be left
 * behind.
 */
export function* saveScheduleChange(
  plan: Movable,
  values: ScheduleChange,
  options: SaveOptions,
): Flow<RecordOf<'job-production-plan-schedule-change'>> {
  const offsetSeconds = yield* offsetOnClock(plan, values);
  const change = plan.use(Store).create('job-production-plan-schedule-change');

  const start = () =>
    [plan.startOn, plan.startTime, plan.explicitJobSiteStartOn, plan.explicitJobSiteStartTime].join();
  const former = start();

  try {
    return yield* saveValues(change, { ...values, offsetSeconds, jobProductionPlanId: plan.id }, options);
  } catch (failure) {
    if (values.skipPersistence || !isOutage(failure)) throw failure;

    yield* orIfFailed(plan.reload(), undefined);
    if (start() === former) throw failure;
    return change;
  }
}

/**
 * Returns the seconds to send. If the clocks change between the two days, the server may still count 24 hours for each day. So
 * this makes a dry run, and adds the difference between its result and the wanted time.
 */
function* offsetOnClock(plan: Movable, { timeKind, offsetSeconds }: ChangeStep): Flow<number> {
  const zone = zoneOf(plan);
  if (!plan.startOn || !crossesClockChange(plan.startOn, offsetSeconds, zone)) return offsetSeconds;

  const change = plan.use(Store).create('job-production-plan-schedule-change');
  const values = { jobProductionPlanId: plan.id, timeKind, offsetSeconds, skipPersistence: true };
  // If the server refuses this, it refuses the real change, too, and says why.
  yield* settled(saveValues(change, values));

  const start = change.scheduleChanges.find(({ class_name }) => class_name === 'JobProductionPlan');
  if (!start?.before || !start.after) return offsetSeconds;

  const chosen = addClockSeconds(start.before, offsetSeconds, zone);
  return offsetSeconds + clockSecondsBetween(start.after, chosen, zone);
}

/** Checks the day after as well, because work may go on past midnight. */
function crossesClockChange(startOn: Day, offsetSeconds: number, zone: Zone): boolean {
  const newStartOn = dayOf(addClockSeconds(startOfDay(startOn, zone), offsetSeconds, zone), zone);
  const days = [startOn, newStartOn].flatMap((day) => [day, addDays(day, 2)]);

  return new Set(days.map((day) => inZone(startOfDay(day, zone), zone).offset)).size > 1;
}
