import type { Owner } from '@core/services/owner';
import { addDays, type Day, dayOf, daysApart, daysBetween } from '@lib/dates/day';
import { dayPartOfHour } from '@lib/dates/day-parts';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf, type Placed } from '@records/zones/zone-of';

const YEAR_MS = 365 * 24 * 3_600_000;

export type PlanStart = Placed & {
  readonly startOn: Maybe<string>;
  readonly startTime: Maybe<string>;
};

/** The written day and time as an instant; midnight without a time. */
export function computeStartAt(plan: PlanStart): Date | null {
  return plan.startOn ? instantAt(plan.startOn, plan.startTime || '00:00', zoneOf(plan)) : null;
}

/** For what belongs to the plan's work, which is taken to begin at seven where no time is given. */
export function expectedStartAt(
  plan: PlanStart & { readonly calculatedMaterialSiteStartAt?: Maybe<Date> },
): Date | null {
  const { startOn, startTime, calculatedMaterialSiteStartAt } = plan;
  if (!startTime && calculatedMaterialSiteStartAt) return calculatedMaterialSiteStartAt;

  return startOn ? instantAt(startOn, startTime || '07:00', zoneOf(plan)) : null;
}

/** "7:00 AM" as it was typed, with the name of its zone for a reader elsewhere; blank without a time. */
export function formatStartTime(plan: PlanStart & Pick<Owner, 'use'>): string {
  const { formatInPlace } = plan.use(DateTimeFormatter);

  return plan.startTime ? formatInPlace(computeStartAt(plan), 'LT', zoneOf(plan)) : '';
}

type PlanStarts = PlanStart & {
  readonly explicitJobSiteStartOn: Maybe<string>;
  readonly explicitJobSiteStartTime: Maybe<string>;
};

/** For work that begins soon after midnight the first truck starts on the evening before. The job site keeps its own start. */
export function startingAt(plan: PlanStarts, start: Date) {
  const [startOn, startTime] = [dayOf(start, zoneOf(plan)), timeOf(start, zoneOf(plan))];
  if (startOn === plan.startOn) return { startTime };

  const explicitJobSiteStartOn = plan.explicitJobSiteStartOn || plan.startOn;
  return { startOn, startTime, ...(plan.explicitJobSiteStartTime && { explicitJobSiteStartOn }) };
}

/** A start at the job site that was set by hand has a day of its own, which moves along. */
export function movedTo(
  { startOn, explicitJobSiteStartOn: jobSiteDay }: Pick<PlanStarts, 'startOn' | 'explicitJobSiteStartOn'>,
  day: Maybe<Day>,
) {
  if (!startOn || !day || !jobSiteDay) return { startOn: day };

  return { startOn: day, explicitJobSiteStartOn: addDays(jobSiteDay, daysApart(startOn, day)) };
}

/**
 * The days that work touches until its planned end. That may lie centuries ahead after a slip in a quantity, so this stops
 * after a year.
 */
export function daysOfWork(startOn: Day, end: Maybe<Date>, zone: Zone): Day[] {
  if (!end) return [startOn];

  // Work that ends at midnight does not touch the next day.
  const lastMoment = Math.min(end.getTime() - 1, Date.parse(startOn) + YEAR_MS);
  const lastDay = dayOf(new Date(lastMoment), zone);

  return lastDay > startOn ? daysBetween(startOn, lastDay) : [startOn];
}

/** The hour as written decides, so no zone is needed. */
export function isNightJob({ startOn, startTime }: PlanStart): boolean {
  return !!startOn && !!startTime && dayPartOfHour(Number.parseInt(startTime, 10)) === 'night';
}
