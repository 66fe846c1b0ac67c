import { belongsTo } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';

const GRID = 'shift-feedback.grid';

/** The light copies behind the grid of feedback. */
export class FeedbackGridFeedback extends lightCopy(
  GRID,
  'shift-feedback',
  ['rating', 'note', 'createdAt', 'createdByBot'],
  {
    reason: belongsTo('shift-feedback-reason', { sync: true }),
    createdBy: belongsTo('user', { sync: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
  },
) {}

export class FeedbackGridShift extends lightCopy(
  GRID,
  'tender-job-schedule-shift',
  ['startAt', 'timeZoneId'],
  {
    jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
    sellerOperationsContact: belongsTo('user', { sync: true }),
    trailer: belongsTo('trailer', { sync: true }),
  },
) {}

export class FeedbackGridPlannedShift extends lightCopy(GRID, 'job-schedule-shift', [], {
  job: belongsTo('job', { sync: true }),
  broker: belongsTo('broker', { sync: true }),
}) {}

export class FeedbackGridJob extends lightCopy(GRID, 'job', [], {
  customer: belongsTo('customer', { sync: true }),
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class FeedbackGridPlan extends lightCopy(GRID, 'job-production-plan', ['jobName', 'jobNumber']) {
  get formattedJobName(): string {
    return formatJobName(this);
  }
}

export class FeedbackGridBroker extends lightCopy(GRID, 'broker') {}

export class FeedbackGridCustomer extends lightCopy(GRID, 'customer') {}

export const PlainCopies = lightCopies(GRID, {
  'shift-feedback-reason': ['kind', 'name'],
  user: ['name'],
  trailer: ['number'],
});
