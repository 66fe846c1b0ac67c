import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import { colorLabel } from '@lib/colors/named-colors';
import { commaListIncludes } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { capitalize } from '@lib/text/casing';
import { compact, type Maybe } from '@lib/values/presence';
import type { FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';

export const CREW_PLAN = 'crew-assignment-only.job-production-plan';

export type CrewPlan = RecordOf<typeof CREW_PLAN>;

/** The crew screens load their own data, so a changed filter must not load the route again. */
const BY_CLIENT = { sentAs: false, isLocal: true } as const;

const namesOf = (records: readonly Maybe<{ id: string; name: Maybe<string> }>[]) =>
  compact(records).map(({ id, name }) => ({ value: id, label: name ?? 'Unnamed' }));

/** Offers only values that the loaded plans have, because any other choice would find nothing. */
function offeredByPlans(choicesOf: (plan: CrewPlan) => { value: string; label: string }[]) {
  return (screen: FilterHost) => {
    // On the branch's board, the customers are a filter.
    const customers = screen.params.customer_id ?? screen.filterValue('customers');
    const plans = screen
      .use(Store)
      .peekAll(CREW_PLAN)
      .filter((plan) => commaListIncludes(customers, plan.customerId ?? ''));

    return uniqBy(plans.flatMap(choicesOf), 'value');
  };
}

const byName =
  (read: (plan: CrewPlan) => readonly Maybe<{ id: string; name: Maybe<string> }>[]) => (screen: FilterHost) =>
    sortBy(offeredByPlans((plan) => namesOf(read(plan)))(screen), 'label');

/** The filters that the crew calendar and the crew board share. */
export const crewPlanFilters = {
  projectManager: (as: string) =>
    filters.choice({
      label: 'Project Manager',
      as,
      options: byName((plan) => [plan.projectManager]),
      ...BY_CLIENT,
    }),
  planner: (as: string) =>
    filters.choice({ label: 'Planner', as, options: byName((plan) => [plan.planner]), ...BY_CLIENT }),
  project: (as: string) =>
    filters.choice({ label: 'Project', as, options: byName((plan) => [plan.project]), ...BY_CLIENT }),

  /** The colours, in the order in which the plans use them. */
  colorHex: (as: string) =>
    filters.choice({
      label: 'Color',
      as,
      options: offeredByPlans(({ colorHex }) =>
        colorHex ? [{ value: colorHex, label: capitalize(colorLabel(colorHex)) }] : [],
      ),
      ...BY_CLIENT,
    }),

  window: (as: string) =>
    filters.choice({ label: 'Time', as, default: 'all', options: ['day', 'night'], ...BY_CLIENT }),
};
