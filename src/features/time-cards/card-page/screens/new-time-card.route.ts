import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeCard } from '@records/time-cards/time-card';

const NOTICE_MS = 7500;

export class NewTimeCardRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  /** Nothing for a shift that has its card, which the driver may have entered since the shift's page was opened. */
  override modelTask = modelTask(this, function* (): Flow<TimeCard | undefined> {
    const shift = yield* this.enclosing(ShiftRoute).modelTask.wait();
    const existing = (yield* shift.reloadRelationship('timeCards')).find(({ isNew }) => !isNew);
    if (!existing) return yield* shift.newTimeCardTask.perform();

    // Somebody who may not be here is being sent away.
    yield* waitUntil(() => this.isWanted);
    this.use(FlashMessages).info(
      'You have been redirected to the time card which already exists for this shift.',
      { timeout: NOTICE_MS },
    );
    this.replaceWith('~time-cards.show', { params: { time_card_id: existing.id } });

    return undefined;
  });
}
