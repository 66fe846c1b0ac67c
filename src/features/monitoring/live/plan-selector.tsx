import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfFailed } from '@data/loading/or-if-refused';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { carriedOverTo } from '@features/plans/summary/still-going-on';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateInput } from '@ui/dates/date-input';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  /** Whose plans are searched: `{ customer: id }` or `{ broker: id }`. */
  organization: Record<string, string>;
  planId: string | null;
  onSelect: (planId: string) => void;
}

/** Finds an approved or complete plan by its day. A night's work has two. */
export const PlanSelector = observer(function PlanSelector({ organization, planId, onSelect }: Props) {
  const queryAll = useService(QueryAll);
  const { today } = useService(NavHierarchy);
  const [chosenDay, setDay] = useState<string | null>();
  const day = chosenDay === undefined ? today : chosenDay;

  const loading = useComputedTask([day, organization], function* () {
    if (!day) return [];

    const query = (days: Record<string, string>) =>
      queryAll.perform('job-production-plan-monitoring.selector.job-production-plan', {
        filter: { status: APPROVED_STATUSES.text, ...organization, ...days },
        meta: { job_production_plan: '-default' },
      });

    const earlier = yield* orIfFailed(query(carriedOverTo(day)), []);
    const starting = yield* query({ 'start-on': day });

    return [...earlier, ...starting].map((plan) => ({
      value: plan.id,
      label: plan.jobName ?? 'Unnamed plan',
      description: starting.includes(plan) ? null : 'From the night before',
    }));
  });
  useRefreshWhileShown(loading);

  const { current: matches } = loading;
  const options = matches.value ?? [];

  return (
    <div className="grid w-full max-w-2xl grid-cols-1 gap-2 sm:grid-cols-[12rem_minmax(0,1fr)]">
      <DateInput label="Date" isLabelHidden isClearable value={day} onChange={setDay} />
      <Select
        label="Plan"
        isLabelHidden
        blankLabel="Choose a plan"
        value={options.some(({ value }) => value === planId) ? planId : null}
        options={options}
        onChange={onSelect}
        {...loadingProps(matches)}
      />
    </div>
  );
});
