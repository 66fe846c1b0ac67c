import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { rollbackOnDeactivate } from '@data/loading/record-behaviours';
import { Store } from '@data/store/store';
import { ShiftRoute } from '@features/shifts/frame/shift.route';
import { loadShiftForForms } from '@features/time-cards/pre-approval/load-shift-for-forms';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { TimeCard } from '@records/time-cards/time-card';
import { leadOn } from '@session/navigation/lead-on';

const NOTICE_MS = 7500;

export class NewTimeCardRoute extends Route {
  override behaviours = [rollbackOnDeactivate()];

  /**
   * Reloads the shift first. The driver may have checked in late since its page was loaded, or entered the card already. The save looks
   * for a card again. If the shift has another driver by now, the user reads so, because they may hold the hours of the former one.
   */
  override modelTask = modelTask(this, function* (): Flow<TimeCard> {
    const shift = yield* this.enclosing(ShiftRoute).modelTask.wait();
    const { sellerOperationsContactId: driverId } = shift;
    yield* orIfFailed(loadShiftForForms(this.use(Store), shift.id), shift);
    const existing = shift.peek('timeCards').find(({ isNew }) => !isNew);
    if (!existing) {
      const driver = shift.sellerOperationsContact;
      if (driverId && driver && driver.id !== driverId)
        this.use(FlashMessages).warning(
          `This time card counts for ${driver.name ?? 'another driver'}, who has the shift by now.`,
          { sticky: true },
        );
      return yield* shift.newTimeCardTask.perform();
    }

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
