import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import type { IncludeTree } from '@data/records/includes';
import { Store } from '@data/store/store';
import { isCountedTicket } from '@lib/hauling/tickets';
import { uniq } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { UOM_OPTIONS } from '@records/tickets/uom-options';
import { STUOM_INCLUDES } from '@records/units/service-type-unit-of-measure';
import { SessionUser } from '@session/user/session-user';
import { followUp } from '@ui/forms/follow-up';

const CARDS: IncludeTree = [
  { 'time-cards': ['invoices', { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES }] },
];

const isBilledByLoads = (card: RecordOf<'time-card'>) =>
  card.serviceTypeUnitOfMeasureQuantities.some(
    ({ quantity, unitOfMeasure }) =>
      quantity && UOM_OPTIONS.some((unit) => unitOfMeasure?.name?.startsWith(unit)),
  );

const isCounted = (status: Maybe<string>) =>
  typeof status === 'string' && isCountedTicket({ status, isVoided: false });

/**
 * A load can change what its shift is paid, so the shift's time cards are read again. What is billed already does not follow:
 * the office is told of it.
 */
export class BilledLoads extends Service {
  /**
   * For a ticket's change of status, or its new figures in the same one. Without a status it was not on the shift before, or is
   * no more. Nobody waits for this: start it once the ticket is saved.
   */
  readonly followTask = task(
    this,
    { policy: 'enqueue' },
    function* (shiftId: Maybe<string>, [before, after]: readonly [Maybe<string>, Maybe<string>]): Flow {
      if (!shiftId) return;

      // A load may have waited for its acceptance while its shift was billed.
      const isBillChanged = isCounted(before) !== isCounted(after) || after === 'accepted';
      if (isBillChanged && this.use(SessionUser).isMemberOfBranch)
        yield* followUp(this, () => this.tellOfInvoices(shiftId));
      else this.use(Store).peek('tender-job-schedule-shift', shiftId)?.reloadHasManyTask.start('timeCards');
    },
  );

  private *tellOfInvoices(shiftId: string): Flow {
    const shift = yield* this.use(Store).find('tender-job-schedule-shift', shiftId, {
      reload: true,
      include: CARDS,
    });
    const invoices = uniq(
      shift.timeCards.filter(isBilledByLoads).flatMap((card) => standingInvoices(card.invoices)),
    );
    if (invoices.length === 0) return;

    const numbers = invoices.map(({ id }) => `invoice #${id}`).join(' and ');
    const message = `The loads of this shift are billed on ${numbers}. See whether that still holds.`;
    const flashes = this.use(FlashMessages);
    if (!flashes.queue.some((shown) => shown.message === message)) flashes.warning(message);
  }
}
