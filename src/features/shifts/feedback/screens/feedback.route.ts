import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { Store } from '@data/store/store';
import { pageTitle } from '@session/layout/title-bar';
import type { Feedback } from '../feedback-item';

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

  override modelTask = modelTask(this, function* (): Flow<Feedback> {
    return yield* this.use(Store).find('shift-feedback', this.param('feedback_id'), {
      include: ['reason', 'created-by', SHIFT, ...INCLUDES[this.host]].join(','),
      meta: { job_schedule_shift: 'accepted_shift_assignment' },
      reload: true,
    });
  });

  readonly onDestroyShiftFeedback = (): void => {
    this.replaceWith(this.host === 'monitor' ? '~monitor.trucker-management.feedback' : '~shifts.show');
  };
}
