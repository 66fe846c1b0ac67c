import { useService } from '@core/services/use-service';
import { useQueryAll } from '@data/loading/use-query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { useStillGoingOn } from '@features/plans/summary/use-still-going-on';
import { sortBy } from '@lib/lists/sort-by';
import type { Maybe } from '@lib/values/presence';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateInput } from '@ui/dates/date-input';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  /** The filter for the plans to choose from: `{ customer: id }` or `{ broker: id }`. */
  organization: Record<string, string>;
  planId: string | null;
  onSelect: (planId: string) => void;
}

/**
 * Lets the user pick an approved or complete plan by its first day. Today's list also has last night's plans that are still going
 * on.
 */
export const PlanSelector = observer(function PlanSelector({ organization, planId, onSelect }: Props) {
  const { today } = useService(NavHierarchy);
  const [chosenDay, setDay] = useState<string | null>();
  const day = chosenDay === undefined ? today : chosenDay;

  const loading = useQueryAll(
    'job-production-plan-monitoring.selector.job-production-plan',
    day
      ? {
          filter: { status: APPROVED_STATUSES.text, ...organization, 'start-on': day },
          meta: { job_production_plan: '-default' },
        }
      : undefined,
  );
  useRefreshWhileShown(loading);
  const earlier = useStillGoingOn(day, organization).current.value ?? [];

  const { current: matches } = loading;
  const optionOf = ({ id, jobName }: { id: string; jobName: Maybe<string> }) => ({
    value: id,
    label: jobName ?? 'Unnamed plan',
  });
  const options = [
    ...earlier.map((plan) => ({ ...optionOf(plan), description: 'From the night before' })),
    ...sortBy(matches.value, 'jobName').map(optionOf),
  ];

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
