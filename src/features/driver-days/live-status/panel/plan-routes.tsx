import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { PlannedRoutes } from '@features/hauling/maps/planned-routes';
import { observer } from 'mobx-react-lite';

/** Loads and shows the routes that the planner chose for a plan's trucks. */
export const PlanRoutes = observer(function PlanRoutes({ planId }: { planId: string }) {
  const queryAll = useService(QueryAll);

  const { value: segments } = useComputedTask(planId, (plan) =>
    queryAll.perform('job-production-plan-segment', { filter: { 'job-production-plan': plan } }),
  );

  return segments && <PlannedRoutes segments={segments} />;
});
