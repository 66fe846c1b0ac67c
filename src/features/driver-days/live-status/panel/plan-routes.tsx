import { useQueryAll } from '@data/loading/use-query-all';
import { PlannedRoutes } from '@features/hauling/maps/planned-routes';
import { observer } from 'mobx-react-lite';

/** Loads and shows the routes that the planner chose for a plan's trucks. */
export const PlanRoutes = observer(function PlanRoutes({ planId }: { planId: string }) {
  const { value: segments } = useQueryAll('job-production-plan-segment', {
    filter: { 'job-production-plan': planId },
  });

  return segments && <PlannedRoutes segments={segments} />;
});
