import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import type { TimeCard } from '@records/time-cards/time-card';
import { leadOn } from '@session/navigation/lead-on';

const NOTICE_MS = 7500;

export class NewTimeCardRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  /** Looks for the shift's card first: the driver may have entered it since the shift's page was loaded. The save looks again. */
  override modelTask = modelTask(this, function* (): Flow<TimeCard> {
    const shift = yield* this.enclosing(ShiftRoute).modelTask.wait();
    const cards = yield* orIfFailed(shift.reloadRelationship('timeCards'), shift.peek('timeCards'));
    const existing = cards.find(({ isNew }) => !isNew);
    if (!existing) return yield* shift.newTimeCardTask.perform();

    return yield* leadOn(this, '~time-cards.show', {
      params: { time_card_id: existing.id },
      notice: {
        type: 'info',
        message: 'You have been redirected to the time card which already exists for this shift.',
        timeout: NOTICE_MS,
      },
    });
  });
}
