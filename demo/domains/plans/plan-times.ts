import type { Row } from '@demo/database/row';
import { daysBetween } from '@lib/dates/day';
import { isZone, type Zone } from '@lib/dates/zone';
import { sumBy } from '@lib/numbers/statistics';
import { cycleParameterOf, minutesOf, segmentsOf } from './segments';

const DEFAULT_HOURS = 8;

export function zoneOf(plan: Row): Zone {
  const named = plan.text('time-zone-id') || plan.one('job-site')?.text('address-time-zone-id');

  return isZone(named) ? named : plan.db.calendar.zone;
}

/** Returns when work starts at the material site. */
export function startOf(plan: Row): string | null {
  return instantOf(plan, plan.text('start-on'), plan.text('start-time'));
}

/** Returns when work starts at the job site: at the given time, or when the first truck arrives. */
export function jobSiteStartOf(plan: Row): string | null {
  const day = plan.text('explicit-job-site-start-on') || plan.text('start-on');
  const start = startOf(plan);

  return (
    instantOf(plan, day, plan.text('explicit-job-site-start-time')) ??
    shifted(plan, start, leadMinutesOf(plan))
  );
}

export function materialSiteStartOf(plan: Row): string | null {
  return startOf(plan) ?? shifted(plan, jobSiteStartOf(plan), -leadMinutesOf(plan));
}

export function hoursOf(plan: Row): number {
  return (
    sumBy(plan.many('job-production-plan-segments'), minutesOf) / 60 ||
    plan.number('goal-hours') ||
    DEFAULT_HOURS
  );
}

export function endOf(plan: Row): string | null {
  return shifted(plan, materialSiteStartOf(plan), hoursOf(plan) * 60);
}

/** Returns the days on which the plan has work. Work at night has two. */
export function activeDaysOf(plan: Row): string[] {
  const [first, end, zone] = [plan.text('start-on'), endOf(plan), zoneOf(plan)];
  if (!first) return [];

  const last = end && plan.db.calendar.dayOf(end, zone);

  return last && last !== first ? daysBetween(first, last) : [first];
}

/** Returns the minutes for loading and driving to the job site, if the day begins at a material site. */
function leadMinutesOf(plan: Row): number {
  if (!plan.one('start-site')?.is('material-sites')) return 0;

  const parameter = (key: string) => cycleParameterOf(plan, segmentsOf(plan)[0], key);
  return (
    parameter('material-site-minutes-per-cycle') + Math.round(parameter('driving-minutes-per-cycle') / 2)
  );
}

function shifted(plan: Row, instant: string | null, minutes: number): string | null {
  return instant && plan.db.calendar.minutesAfter(minutes, instant);
}

function instantOf(plan: Row, day: string, time: string): string | null {
  return day && time ? plan.db.calendar.at(day, time, zoneOf(plan)) : null;
}
