import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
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

const CARDS: IncludeTree = [
  { 'time-cards': ['invoices', { 'service-type-unit-of-measure-quantities': STUOM_INCLUDES }] },
];

const isBilledByLoads = (card: RecordOf<'time-card'>) =>
  card.serviceTypeUnitOfMeasureQuantities.some(
    ({ quantity, unitOfMeasure }) =>
      quantity && UOM_OPTIONS.some((unit) => unitOfMeasure?.name?.startsWith(unit)),
  );

/**
 * A ticket's status can change what its shift is paid, so its time cards are read again. What is billed already does not follow:
 * the office is told of it when a load counts no longer, or again, and when one is accepted late or corrected.
 */
export function* followOnTimeCards(
  owner: Pick<Owner, 'use'>,
  shiftId: Maybe<string>,
  [before, after]: readonly [Maybe<string>, Maybe<string>],
): Flow {
  const [wasCounted, isCounted] = [before, after].map((status) =>
    isCountedTicket({ status, isVoided: false }),
  );
  const store = owner.use(Store);
  if (!shiftId) return;
  const isBillable = after === 'accepted';
  if ((wasCounted === isCounted && !isBillable) || !owner.use(SessionUser).isMemberOfBranch) {
    store.peek('tender-job-schedule-shift', shiftId)?.reloadHasManyTask.start('timeCards');
    return;
  }

  const shift = yield* store.find('tender-job-schedule-shift', shiftId, { reload: true, include: CARDS });
  const invoices = uniq(
    shift.timeCards.filter(isBilledByLoads).flatMap((card) => standingInvoices(card.invoices)),
  );
  if (invoices.length === 0) return;

  owner
    .use(FlashMessages)
    .warning(
      `The loads of this shift are billed on ${invoices.map(({ id }) => `invoice #${id}`).join(' and ')}. See whether that still holds.`,
    );
}
