import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';

export const SUMMARY_MAX_LENGTH = 100;

/** A message to the people who work on a plan, or on one of its shifts. */
export class JobProductionPlanBroadcastMessage extends record('job-production-plan-broadcast-message', {
  message: string,
  summary: string,
  userIds: integerIds,
  isHidden: boolean({ default: false }),
  createdAt: dateTime({ readOnly: true }),

  jobProductionPlan: belongsTo('job-production-plan', { inverse: 'jobProductionPlanBroadcastMessages' }),
  tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', {
    inverse: 'jobProductionPlanBroadcastMessages',
  }),
  createdBy: belongsTo('user'),
}) {
  @lazy get validations(): Validations {
    return validations(this, () => ({
      message: validates.presence(),
      summary: validates.length({ max: SUMMARY_MAX_LENGTH }),
    }));
  }
}
