import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import type { TimeCard } from '@records/time-cards/time-card';
import { leadOn } from '@session/navigation/lead-on';
import { TimeCardRoute } from './time-card.route';

export class EditTimeCardRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  override modelTask = modelTask(this, function* (): Flow<TimeCard> {
    const card = yield* this.enclosing(TimeCardRoute).modelTask.wait();
    if (card.isEditable) return card;

    const notice = { type: 'info', message: 'This time card cannot be edited.' } as const;
    return yield* leadOn(this, '~time-cards.show', { notice });
  });
}
