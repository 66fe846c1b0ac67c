import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { deliveredQuantity, HOW_TO_END_EARLY } from '@records/plans/delivered-quantity';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { driversAtWork, WORK } from '@records/shifts/unpaid-work';

/** Returns what is lost if these plans are called off: their tons in reports, and the hours of drivers who have checked in. */
export function* describeLosses(
  owner: Pick<Owner, 'use'>,
  plans: readonly Pick<RecordOf<'job-production-plan'>, 'id' | 'tons'>[],
  newStatus: NewStatus,
): Flow<string> {
  // The server cancels the shifts of a plan, unless it is scrapped. A cancelled plan stays in Time Card Management.
  const [endsShifts, hidesTimeCards] = [newStatus !== 'scrapped', newStatus !== 'cancelled'];
  const load = owner.use(QueryAll).byIds(
    'job-production-plan',
    plans.map(({ id }) => id),
    { include: compact([endsShifts && WORK, hidesTimeCards && 'time-cards']) },
  );
  const loaded = yield* orIfFailed(orIfRefused(load, []), undefined);

  const drivers = endsShifts && (loaded ? driversAtWork(loaded) : 'drivers who may have checked in');
  const lost = joinPresent(
    [deliveredQuantity(sumBy(plans, 'tons')), drivers && `the hours of ${drivers}`],
    ' and ',
  );
  const cardCount = hidesTimeCards ? sumBy(loaded, ({ timeCards }) => timeCards.length) : 0;

  return joinPresent([
    lost && `Reports and time cards then leave out ${lost}. ${HOW_TO_END_EARLY}`,
    cardCount > 0 &&
      `${countOf(cardCount, 'time card')} will still be billed, but no longer listed in Time Card Management.`,
  ]);
}
