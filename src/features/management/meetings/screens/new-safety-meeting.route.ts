import { Route } from '@core/router/route';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { PlanRoute } from '@features/plans/frame/plan.route';

const CREW = 'resource,resource-classification';

type Plan = RecordOf<'job-production-plan'>;

export class NewSafetyMeetingRoute extends Route {
  /** Opens the plan's safety meeting if it exists, because a plan has only one. */
  override modelTask = modelTask(this, function* (): Flow<Plan> {
    const plan = yield* this.enclosing(PlanRoute).modelTask.wait();
    // A colleague may have added it since the plan's page was opened.
    yield* orIfFailed(plan.reloadRelationship('safetyMeeting'), null);
    const meeting = yield* plan.load('safetyMeeting');
    if (meeting) this.show(meeting);
    // The form begins with the crew as attendees.
    else yield* orIfFailed(plan.reloadRelationship('laborRequirements', { include: CREW }), null);

    return plan;
  });

  show({ id }: RecordOf<'meeting'>): void {
    this.replaceWith('~safety-meeting.show', { params: { meeting_id: id } });
  }
}
