import { Route } from '@core/router/route';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { ShiftRoute } from '@features/shifts/frame/shift.route';

export class NewFeedbackRoute extends Route {
  /**
   * Loads the driver again, whom the form names, because the shift may have got another one since its page was loaded. The feedback is
   * saved for the working shift, and so counts for its present driver.
   */
  override modelTask = modelTask(this, function* () {
    const worked = (yield* this.enclosing(ShiftRoute).modelTask.wait()).brokerShift;
    if (worked) yield* orIfFailed(worked.reloadRelationship('sellerOperationsContact'), null);

    return worked;
  });
}
