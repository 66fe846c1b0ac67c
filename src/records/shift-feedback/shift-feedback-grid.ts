import { belongsTo } from '@core/store/fields';
import { view } from '@data/records/record';
import { formatJobName } from '@lib/labels/job-labels';

const GRID = 'shift-feedback.grid';

/** The light copies behind the grid of feedback. */
export class FeedbackGridFeedback extends view(
  GRID,
  'shift-feedback',
  ['rating', 'note', 'createdAt', 'createdByBot'],
  {
    reason: belongsTo('shift-feedback-reason', { sync: true }),
    createdBy: belongsTo('user', { sync: true }),
    tenderJobScheduleShift: belongsTo('tender-job-schedule-shift', { sync: true }),
  },
) {}

export class FeedbackGridReason extends view(GRID, 'shift-feedback-reason', ['kind', 'name']) {}

export class FeedbackGridShift extends view(GRID, 'tender-job-schedule-shift', ['startAt', 'timeZoneId'], {
  jobScheduleShift: belongsTo('job-schedule-shift', { sync: true }),
  sellerOperationsContact: belongsTo('user', { sync: true }),
  trailer: belongsTo('trailer', { sync: true }),
}) {}

export class FeedbackGridPlannedShift extends view(GRID, 'job-schedule-shift', [], {
  job: belongsTo('job', { sync: true }),
  broker: belongsTo('broker', { sync: true }),
}) {}

export class FeedbackGridJob extends view(GRID, 'job', [], {
  customer: belongsTo('customer', { sync: true }),
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class FeedbackGridPlan extends view(GRID, 'job-production-plan', ['jobName', 'jobNumber']) {
  get formattedJobName(): string {
    return formatJobName(this);
  }
}

export class FeedbackGridUser extends view(GRID, 'user', ['name']) {}

export class FeedbackGridTrailer extends view(GRID, 'trailer', ['number']) {}

export class FeedbackGridBroker extends view(GRID, 'broker') {}

export class FeedbackGridCustomer extends view(GRID, 'customer') {}
