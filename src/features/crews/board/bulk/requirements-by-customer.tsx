import type { CrewPlan } from '@features/crews/navigation/plan-choices';
import { groupToMap } from '@lib/lists/group-by';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';
import { requirementsOf } from '../changes/plan-requirements';

/** How much of each customer's crews is still open on these plans. */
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
          const requirements = ofCustomer.flatMap(requirementsOf);
          const open = requirements.filter(({ isAssigned }) => !isAssigned).length;

          return `${ofCustomer[0].customer?.companyName ?? 'Customer'}: ${open} of ${requirements.length} open`;
        })}
      />
    </div>
  );
});
