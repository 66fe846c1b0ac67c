import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeCard } from '@records/time-cards/time-card';
import { TimeCardRoute } from './time-card.route';

export class EditTimeCardRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  /** Nothing for a card that is locked. */
  override modelTask = modelTask(this, function* (): Flow<TimeCard | undefined> {
    const card = yield* this.enclosing(TimeCardRoute).modelTask.wait();
    if (card.isEditable) return card;

    this.use(FlashMessages).info('This time card cannot be edited.');
    this.replaceWith('~time-cards.show');

    return undefined;
  });
}
