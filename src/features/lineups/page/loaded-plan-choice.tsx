import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { ViewPlan } from '@records/lineup-view/plan';
import type { FilterInputProps } from '@ui/filters/filter';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useLineupShow } from './lineup-show-context';
import { WITH_FOREMEN, WITHOUT_FOREMEN } from './plan-filters';

function optionsOf(named: readonly Maybe<{ id: string; name: Maybe<string> }>[]) {
  const options = uniqBy(compact(named), 'id').map(({ id, name }) => ({
    value: id,
    label: name ?? 'Unnamed',
  }));
  return sortBy(options, 'label');
}

const CHOICES = {
  planners: (plans: readonly ViewPlan[]) => optionsOf(plans.map((plan) => plan.planner)),
  jobSites: (plans: readonly ViewPlan[]) => optionsOf(plans.map((plan) => plan.jobSite)),
  foremen: (plans: readonly ViewPlan[]) => [
    { value: WITH_FOREMEN, label: 'With a foreman' },
    { value: WITHOUT_FOREMEN, label: 'Without a foreman' },
    ...optionsOf(
      plans.flatMap((plan) => plan.foremen).map(({ user_id, name }) => ({ id: String(user_id), name })),
    ),
  ],
};

/** A filter that offers only values which occur in the lineup's plans. */
export const LoadedPlanChoice = observer(function LoadedPlanChoice({
  of,
  ...props
}: FilterInputProps & { of: keyof typeof CHOICES }) {
  return <Select {...props} options={CHOICES[of](useLineupShow().allJobProductionPlans)} />;
});
