import { belongsTo, boolean, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Whether the start of the trucks moves, the start at the job site, or both. */
export type TimeKind = 'both' | 'material_site' | 'job_site';

export interface ScheduleChangeEntry {
  /** The kind of thing whose time changed, such as "JobScheduleShift". */
  readonly class_name?: string;
  /** Such as "job_site_start_at". */
  readonly attribute: string;
  readonly before: string | null;
  readonly after: string | null;
  readonly via?: TimeKind;
}

/** Saved to move a plan in time, with its shifts and crews. With `skipPersistence` it is a dry run. */
export class JobProductionPlanScheduleChange extends record('job-production-plan-schedule-change', {
  offsetSeconds: number,
  timeKind: string<TimeKind>({ default: 'both' }),
  skipUpdateShifts: boolean({ default: false }),
  skipUpdateCrewRequirements: boolean({ default: false }),
  skipPersistence: boolean({ default: false }),

  scheduleChanges: list<ScheduleChangeEntry>({ readOnly: true }),
  /** The requirements that the move would take their resource from. */
  nullifiedResourceCrewRequirementIds: list<number | string>({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan'),
  work: belongsTo('job-production-plan-schedule-change-work', { readOnly: true }),
}) {}
