import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Card } from '@ui/cards/card';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { IncidentRow } from './incident-row';
import { loadPlanIncidents } from './load-plan-incidents';

/** What has gone wrong on a plan, which is often what a message is about. */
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
