import type { RecordOf } from '@core/store/record-types';
import { CUSTOMER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';

export const PlanLink = observer(function PlanLink({
  plan,
}: {
  plan: RecordOf<'crew-assignment-only.job-production-plan'> | null;
}) {
  if (!plan?.customer?.brokerId) return plan?.label;

  return (
    <TextLink
      to={`${CUSTOMER}.job-production-plans.show`}
      params={{
        branch_id: plan.customer.brokerId,
        customer_id: plan.customer.id,
        job_production_plan_id: plan.id,
      }}
    >
      {plan.label}
    </TextLink>
  );
});
