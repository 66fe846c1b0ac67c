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

/** Whether the card bills tons, loads or another quantity of the tickets. */
export const isBilledByLoads = (card: RecordOf<'time-card'>) =>
  card.serviceTypeUnitOfMeasureQuantities.some(
    ({ quantity, unitOfMeasure }) =>
      quantity && UOM_OPTIONS.some((unit) => unitOfMeasure?.name?.startsWith(unit)),
  );

/** Whether the shift has more accepted loads than the card bills. Drivers may round their tons, so less than a ton does not count. */
const lacksLoad = (
  card: RecordOf<'time-card'>,
  { tons, loadCountAccepted }: RecordOf<'tender-job-schedule-shift'>,
) =>
  card.serviceTypeUnitOfMeasureQuantities.some(({ quantity, serviceTypeUnitOfMeasure: unit }) => {
    const accepted = (unit?.isTon && tons) || (unit?.isLoad && loadCountAccepted) || 0;
    return quantity && unit?.isTransportation && accepted >= quantity + 1;
  });

const isCounted = (status: Maybe<string>) =>
  typeof status === 'string' && isCountedTicket({ status, isVoided: false });

/**
 * Deals with the effects of a changed load on the pay of its shift. It reads the shift's time cards again. Approved cards and invoices
 * do not change by themselves, so it tells the office about them.
 */
export class BilledLoads extends Service {
  /**
   * Start this after saving a ticket with a new status or new figures, and do not wait for it. Give the ticket's status before and
   * after. A missing status means that the ticket was not on the shift, or is no longer on it.
   */
  readonly followTask = task(
    this,
    { policy: 'enqueue' },
    function* (shiftId: Maybe<string>, [before, after]: readonly [Maybe<string>, Maybe<string>]): Flow {
      if (!shiftId) return;

      // An accepted load always counts, because the shift may have been billed before the load was accepted.
      const isBillChanged = isCounted(before) !== isCounted(after) || after === 'accepted';
      // Drivers enter their loads on the card, often before the office links or accepts the tickets. So an approved card is wrong
      // only if a load no longer counts, if it has new figures (its status then stays the same), or if the card lacks it.
      const isCardWrong = !isCounted(after) || before === after;
      if (isBillChanged && this.use(SessionUser).isMemberOfBranch)
        yield* followUp(this, () => this.tellOfBills(shiftId, isCardWrong));
      else this.use(Store).peek('tender-job-schedule-shift', shiftId)?.reloadHasManyTask.start('timeCards');
    },
  );

  private *tellOfBills(shiftId: string, isCardWrong: boolean): Flow {
    const shift = yield* this.use(Store).find('tender-job-schedule-shift', shiftId, {
      reload: true,
      include: CARDS,
      meta: { tender_job_schedule_shift: 'total_accepted_tons,total_accepted_transactions' },
    });
    const bills = shift.timeCards.filter(isBilledByLoads).flatMap((card) => {
      if (card.isInvoiced) return standingInvoices(card.invoices).map(({ id }) => `invoice #${id}`);
      return card.isApproved && (isCardWrong || lacksLoad(card, shift)) ? `time card #${card.id}` : [];
    });
    if (bills.length === 0) return;

    const message = `The loads of this shift are billed on ${uniq(bills).join(' and ')}. See whether that still holds.`;
    const flashes = this.use(FlashMessages);
    if (!flashes.queue.some((shown) => shown.message === message)) flashes.warning(message);
  }
}
