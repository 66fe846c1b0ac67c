import type { CrewPlan } from '@features/crews/crew-plans/crew-plan-filters';
import { groupToMap } from '@lib/lists/group-by';
import { sumBy } from '@lib/numbers/statistics';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { crewCountsOf } from '../changes/crew-counts';

/** Counts the open requirements of each customer's selected plans. */
export const RequirementsByCustomer = observer(function RequirementsByCustomer({
  plans,
}: {
  plans: readonly CrewPlan[];
}) {
  const groups = [...groupToMap(plans, ({ customerId }) => customerId ?? '')];

  return (
    <div className="text-ink-muted">
      <Facts
        of={groups.map(([, ofCustomer]) => {
          const counts = ofCustomer.map(crewCountsOf);
          const [assigned, total] = [sumBy(counts, 'assigned'), sumBy(counts, 'total')];

          return `${ofCustomer[0].customer?.companyName ?? 'Customer'}: ${total - assigned} of ${total} open`;
        })}
      />
    </div>
  );
});
