import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { recordTask } from '@data/loading/record-task';
import { pageTitle } from '@session/layout/title-bar';

const SHIFT = 'tender-job-schedule-shift';
const PLANNED = `${SHIFT}.job-schedule-shift`;
const JOB = [PLANNED, `${PLANNED}.job`, `${PLANNED}.job.customer`, `${PLANNED}.job.job-site`];

const INCLUDES = {
  monitor: [`${SHIFT}.tender`, ...JOB, `${PLANNED}.job.job-production-plan`, 'trucker'],
  customerShift: [`${SHIFT}.tender`, `${SHIFT}.tender.seller`, `${SHIFT}.tender.buyer`, ...JOB],
  truckerShift: [PLANNED],
};

/** Loads a feedback, for its page under the shift and for its page in the monitor. */
export class FeedbackRoute extends Route {
  readonly host = this.routeName.includes('.monitor.')
    ? 'monitor'
    : this.routeName.includes('.customers.')
      ? 'customerShift'
      : 'truckerShift';

  override behaviours: Behaviour[] = [
    pageTitle(() =>
      this.host === 'customerShift'
        ? `Feedback #${this.param('feedback_id')}`
        : this.modelTask.value?.reason?.name,
    ),
  ];

  override modelTask = recordTask(this, 'shift-feedback', 'feedback_id', {
    include: ['reason', 'created-by', SHIFT, ...INCLUDES[this.host]],
    meta: { job_schedule_shift: 'accepted_shift_assignment' },
  });

  readonly onDestroyShiftFeedback = (): void => {
    this.replaceWith(this.host === 'monitor' ? '~monitor.trucker-management.feedback' : '~shifts.show');
  };
}
