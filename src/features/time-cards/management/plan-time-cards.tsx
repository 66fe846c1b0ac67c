import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { PlanProps } from '@features/plans/frame/plan';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { ManagementLoader } from './management-loader';
import { PlanGroup } from './plan-group/plan-group';

/** Shows one plan's time cards as the management page does. Put it in a card. */
export const PlanTimeCards = observer(function PlanTimeCards({ plan }: PlanProps) {
  const loader = useService(ManagementLoader);
  const loaded = useComputedTask([plan.id, plan.status], () => loader.loadPlan(plan.id));
  useRefreshWhileShown(loaded);

  return <Loaded from={loaded}>{(managed) => <PlanGroup key={managed.id} plan={managed} />}</Loaded>;
});
