import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { requireAdmin } from '@session/guards/guards';

export class NewFeedbackRoute extends Route {
  // A trucker does not rate its own shifts.
  override behaviours = this.routeName.includes('.truckers.') ? [requireAdmin()] : [];

  /** Feedback is always about the working shift. */
  override modelTask = modelTask(this, function* () {
    return (yield* this.enclosing(ShiftRoute).modelTask.wait()).brokerShift;
  });
}
