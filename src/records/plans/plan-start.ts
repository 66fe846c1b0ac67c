import type { Owner } from '@core/services/owner';
import { addDays, type Day, dayOf, daysApart, daysBetween } from '@lib/dates/day';
import { dayPartOfHour } from '@lib/dates/day-parts';
import { instantAt, timeOf } from '@lib/dates/time-of-day';
import { onItsDay } from '@lib/dates/time-ranges';
import type { Zone } from '@lib/dates/zone';
import type { Maybe } from '@lib/values/presence';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf, type Placed } from '@records/zones/zone-of';

const YEAR_MS = 365 * 24 * 3_600_000;

export type PlanStart = Placed & {
  readonly startOn: Maybe<string>;
  readonly startTime: Maybe<string>;
};

/** A plan whose start may be known only at its job site. */
export type StartingPlan = PlanStart & {
  readonly calculatedMaterialSiteStartAt?: Maybe<Date>;
  readonly jobSiteStartAt?: Maybe<Date>;
};

/** Returns the instant of the day and time that were entered. Without a time, this is midnight. */
export function computeStartAt(plan: PlanStart): Date | null {
  return plan.startOn ? instantAt(plan.startOn, plan.startTime || '00:00', zoneOf(plan)) : null;
}

/** Returns the plan's time of day on the day of `now`. A template has no day, so only the time of the result counts. */
export function startTimeOnDayOf(now: Date, plan: PlanStart): Date {
  const zone = zoneOf(plan);

  return plan.startTime ? instantAt(dayOf(now, zone), plan.startTime, zone) : now;
}

/**
 * Returns the start to assume for the plan's crew and trucks. Without a time, this is 7 AM. If the plan has a start only at the job
 * site, its trucks begin earlier, at the plant. For a light copy without that time, this is the start at the job site.
 */
export function expectedStartAt(plan: StartingPlan): Date | null {
  const { startOn, startTime, calculatedMaterialSiteStartAt, jobSiteStartAt } = plan;
  const calculated = calculatedMaterialSiteStartAt ?? jobSiteStartAt;
  if (!startTime && calculated) return calculated;

  return startOn ? instantAt(startOn, startTime || '07:00', zoneOf(plan)) : null;
}

/**
 * Returns "7:00 AM", or '' without a time. If the plan has a start only at the job site, this is that one. Readers in another time
 * zone also see the name of the zone.
 */
export function formatStartTime(plan: StartingPlan & Pick<Owner, 'use'>): string {
  const { formatInPlace } = plan.use(DateTimeFormatter);

  return formatInPlace(plan.startTime ? computeStartAt(plan) : plan.jobSiteStartAt, 'LT', zoneOf(plan));
}

/** Returns when the first truck loads. If only the start at the job site was set, this follows from it. */
export function firstTruckAt(plan: {
  readonly startAt: Maybe<Date>;
  readonly calculatedMaterialSiteStartAt: Maybe<Date>;
}): Maybe<Date> {
  return plan.startAt ?? plan.calculatedMaterialSiteStartAt;
}

/**
 * Returns "6:30 AM at the job site" if that differs from the plan's own start. The crew comes then, and not with the first truck.
 * If this is on another day, the text begins with the weekday.
 */
export function formatOwnJobSiteStart(
  plan: StartingPlan & Pick<PlanStarts, 'explicitJobSiteStartTime'> & Pick<Owner, 'use'>,
): string {
  const { startTime, explicitJobSiteStartTime, jobSiteStartAt } = plan;
  const startAt = computeStartAt(plan);
  if (!startTime || !explicitJobSiteStartTime || !jobSiteStartAt) return '';
  if (startAt?.getTime() === jobSiteStartAt.getTime()) return '';

  const { formatEnd } = plan.use(DateTimeFormatter);
  return `${formatEnd(startAt, jobSiteStartAt, { timeZone: zoneOf(plan), asEntered: true })} at the job site`;
}

type PlanStarts = PlanStart & {
  readonly explicitJobSiteStartOn: Maybe<string>;
  readonly explicitJobSiteStartTime: Maybe<string>;
};

/**
 * Returns the values that move a plan's start. If the first truck must start before midnight, the plan moves to the evening
 * before, and the job site keeps its own day.
 */
export function startingAt(plan: PlanStarts, start: Date) {
  const [startOn, startTime] = [dayOf(start, zoneOf(plan)), timeOf(start, zoneOf(plan))];
  if (startOn === plan.startOn) return { startTime };

  const explicitJobSiteStartOn = plan.explicitJobSiteStartOn || plan.startOn;
  return { startOn, startTime, ...(plan.explicitJobSiteStartTime && { explicitJobSiteStartOn }) };
}

/**
 * Returns the day of the start at the job site if these edits leave it empty. If the trucks start at 10 PM, 12:30 AM is on the next
 * day. Save this day, too. Otherwise the server takes that of the plan, and the crew comes on the night before.
 */
export function impliedJobSiteDay(plan: PlanStarts, edits: Partial<PlanStarts>): Day | undefined {
  const { startOn, startTime, explicitJobSiteStartOn, explicitJobSiteStartTime } = plan;
  const edited = { startOn, startTime, explicitJobSiteStartOn, explicitJobSiteStartTime, ...edits };
  if (!edited.startOn || !edited.explicitJobSiteStartTime || edited.explicitJobSiteStartOn) return undefined;

  const zone = zoneOf(plan);
  const near = edited.startTime ? instantAt(edited.startOn, edited.startTime, zone) : null;
  const at = onItsDay(instantAt(edited.startOn, edited.explicitJobSiteStartTime, zone), { near }, zone);
  const day = dayOf(at, zone);

  return day > edited.startOn ? day : edited.startOn;
}

/**
 * Returns the day that somebody has chosen for the start at the job site, or null if it only follows from the times. A form starts with
 * this one. Otherwise, a crew that comes at 11:30 PM after all, and not at 12:30 AM, would come a day late.
 */
export function chosenJobSiteDay(plan: PlanStarts): Maybe<Day> {
  const { explicitJobSiteStartOn: day } = plan;

  return day === impliedJobSiteDay(plan, { explicitJobSiteStartOn: null }) ? null : day;
}

/** Returns the values that move a plan to another day. If somebody has set a day for the job site, it moves by as many days. */
export function movedTo(
  { startOn, explicitJobSiteStartOn: jobSiteDay }: Pick<PlanStarts, 'startOn' | 'explicitJobSiteStartOn'>,
  day: Maybe<Day>,
) {
  if (!startOn || !day || !jobSiteDay) return { startOn: day };

  return { startOn: day, explicitJobSiteStartOn: addDays(jobSiteDay, daysApart(startOn, day)) };
}

/**
 * Returns the days from a plan's start to its planned end, but not more than a year. A typing error in a quantity can put the end
 * centuries ahead.
 */
export function daysOfWork(startOn: Day, end: Maybe<Date>, zone: Zone): Day[] {
  if (!end) return [startOn];

  // If the work ends at midnight, the next day does not count.
  const lastMoment = Math.min(end.getTime() - 1, Date.parse(startOn) + YEAR_MS);
  const lastDay = dayOf(new Date(lastMoment), zone);

  return lastDay > startOn ? daysBetween(startOn, lastDay) : [startOn];
}

/** Whether the plan starts at night by the clock of its job site. */
export function isNightJob({ startOn, startTime }: PlanStart): boolean {
  return !!startOn && !!startTime && dayPartOfHour(Number.parseInt(startTime, 10)) === 'night';
}
