import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { IncidentRow } from './incident-row';
import { loadPlanIncidents } from './load-plan-incidents';

/** Lists a plan's incidents, because messages are often about them. */
export const PlanIncidents = observer(function PlanIncidents({ planId }: { planId: string }) {
  const queryAll = useService(QueryAll);
  const incidentsForPlan = useComputedTask(planId, (id) => loadPlanIncidents(queryAll, id));

  return (
    <Card title="Incidents">
      <LoadedList from={incidentsForPlan} empty={{ title: 'No incidents', isCompact: true }}>
        {(incident) => <IncidentRow incident={incident} />}
      </LoadedList>
    </Card>
  );
});
