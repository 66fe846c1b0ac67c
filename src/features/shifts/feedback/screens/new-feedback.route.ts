import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { ShiftRoute } from '@features/shifts/frame/shift.route';

export class NewFeedbackRoute extends Route {
  /** Feedback is always about the working shift. */
  override modelTask = modelTask(this, function* () {
    return (yield* this.enclosing(ShiftRoute).modelTask.wait()).brokerShift;
  });
}
