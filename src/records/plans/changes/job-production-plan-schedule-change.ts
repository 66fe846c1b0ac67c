import { belongsTo, boolean, list, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** The start that moves: that of the trucks, that at the job site, or both. */
export type TimeKind = 'both' | 'material_site' | 'job_site';

export interface ScheduleChangeEntry {
  /** The type of the changed record, such as "JobScheduleShift". */
  readonly class_name?: string;
  /** The changed field, such as "job_site_start_at". */
  readonly attribute: string;
  readonly before: string | null;
  readonly after: string | null;
  readonly via?: TimeKind;
}

/** Save one to move a plan to another time, with its shifts and crew. With `skipPersistence`, this is a dry run. */
export class JobProductionPlanScheduleChange extends record('job-production-plan-schedule-change', {
  offsetSeconds: number,
  timeKind: string<TimeKind>({ default: 'both' }),
  skipUpdateShifts: boolean({ default: false }),
  skipUpdateCrewRequirements: boolean({ default: false }),
  skipPersistence: boolean({ default: false }),

  scheduleChanges: list<ScheduleChangeEntry>({ readOnly: true }),
  /** The crew requirements that lose their person or machine, because these are booked or absent at the new time. */
  nullifiedResourceCrewRequirementIds: list<number | string>({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan'),
  work: belongsTo('job-production-plan-schedule-change-work', { readOnly: true }),
}) {}
