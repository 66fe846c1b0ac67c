import { belongsTo, boolean, dateTime, json, number, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { ScheduleChangeEntry, TimeKind } from './job-production-plan-schedule-change';

/** A schedule change that the server has carried out. */
export class JobProductionPlanScheduleChangeWork extends record('job-production-plan-schedule-change-work', {
  note: string,
  offsetSeconds: number,
  timeKind: string<TimeKind>(),
  skipUpdateShifts: boolean,
  skipUpdateCrewRequirements: boolean,
  skipUpdateSafetyMeeting: boolean,
  skipPersistence: boolean,
  workResults: json<{ schedule_changes?: readonly ScheduleChangeEntry[] }>(),
  createdAt: dateTime({ readOnly: true }),
  jobProductionPlan: belongsTo('job-production-plan'),
  createdBy: belongsTo('user'),
}) {}
