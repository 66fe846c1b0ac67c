import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import type { PlanProps } from '@features/plans/frame/plan';
import { TenderRates } from '@features/shifts/tender-rates/tender-rates';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { loadPlanTenders } from '../load-plan-tenders';

export const PlanRates = observer(function PlanRates({
  plan,
  canSeeBrokerTenders,
}: PlanProps & { canSeeBrokerTenders: boolean }) {
  const queryAll = useService(QueryAll);

  const plans = useComputedTask([plan.id, plan.status, canSeeBrokerTenders], () =>
    loadPlanTenders(queryAll, [plan.id], canSeeBrokerTenders),
  );

  return (
    <LoadedItems from={plans} empty={{ title: 'Only an approved plan has rates', isCompact: true }}>
      {() => (
        <>
          <TenderRates plan={plan} tenderType="customer" />
          {canSeeBrokerTenders && <TenderRates plan={plan} tenderType="broker" />}
        </>
      )}
    </LoadedItems>
  );
});
