import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { orIfFailed, orIfRefused } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { addDays } from '@lib/dates/day';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { deliveredQuantity, HOW_TO_END_EARLY } from '@records/plans/delivered-quantity';
import type { NewStatus } from '@records/plans/status/plan-transitions';
import { driversAtWork, WORK } from '@records/shifts/unpaid-work';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';

/** Returns what is lost if these plans are called off: their tons in reports, and the hours of drivers who have checked in. */
export function* describeLosses(
  owner: Pick<Owner, 'use'>,
  plans: readonly Pick<RecordOf<'job-production-plan'>, 'id' | 'startOn' | 'tons'>[],
  newStatus: NewStatus,
): Flow<string> {
  // The server cancels the shifts of a plan, unless it is scrapped. A cancelled plan stays in Time Card Management.
  const [endsShifts, hidesTimeCards] = [newStatus !== 'scrapped', newStatus !== 'cancelled'];
  // Drivers check in on the day, or the evening before a night job. So for plans of later days, nobody has to wait for this.
  const lastDay = addDays(owner.use(NavHierarchy).today, 1);
  const mayBeAtWork = endsShifts && plans.some(({ startOn }) => startOn && startOn <= lastDay);
  const include = compact([mayBeAtWork && WORK, hidesTimeCards && 'time-cards']);
  const ids = include.length > 0 ? plans.map(({ id }) => id) : [];
  const load = owner.use(QueryAll).byIds('job-production-plan', ids, { include });
  const loaded = yield* orIfFailed(orIfRefused(load, []), undefined);

  const drivers = mayBeAtWork && (loaded ? driversAtWork(loaded) : 'drivers who may have checked in');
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
