import type { RecordOf } from '@core/store/record-types';
import { dayOf } from '@lib/dates/day';
import { SECONDS_PER_DAY } from '@lib/dates/instant';
import type { Zone } from '@lib/dates/zone';
import type { ScheduleChangeEntry } from '@records/plans/changes/job-production-plan-schedule-change';

type Work = Pick<
  RecordOf<'job-production-plan-schedule-change-work'>,
  'timeKind' | 'offsetSeconds' | 'workResults'
>;

export interface ScheduleChangeLine {
  earlier: Date;
  later: Date;
  isBackward: boolean;
  isSameDay: boolean;
  days: number;
}

/** Returns the change of start that a line shows: the job site's if only that start was moved, otherwise the material site's. */
export function scheduleChangeLineOf(work: Work, zone: Zone): ScheduleChangeLine | null {
  const changeOf = (attribute: string) =>
    work.workResults?.schedule_changes?.find(
      (entry) => entry.attribute === attribute && entry.before && entry.after && entry.before !== entry.after,
    );
  const jobSite = changeOf('job_site_start_at');
  const entry: ScheduleChangeEntry | undefined =
    work.timeKind === 'job_site' ? jobSite : (changeOf('material_site_start_at') ?? jobSite);
  if (!entry?.before || !entry.after) return null;

  const [before, after] = [new Date(entry.before), new Date(entry.after)];
  const isBackward = after < before;

  return {
    earlier: isBackward ? after : before,
    later: isBackward ? before : after,
    isBackward,
    isSameDay: dayOf(before, zone) === dayOf(after, zone),
    days: Math.abs(work.offsetSeconds ?? 0) / SECONDS_PER_DAY,
  };
}
