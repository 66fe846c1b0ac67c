import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { EstimateSetChoice, useEstimateSet } from '@features/projects/estimates/estimate-set-choice';
import { RecordPage } from '@ui/page/record-page';
import { useState } from 'react';
import { PhaseCard } from '../phase-card';
import { PhaseRoute } from './phase.route';

export const PhaseView = routeView(PhaseRoute, ({ route, modelTask }) => {
  const projectId = route.param('project_id');
  const navigate = useNavigate();
  const { current } = useService(Router);
  const [chosenSetId, setChosenSetId] = useState('');
  const estimateSet = useEstimateSet(projectId, chosenSetId);

  const params = current?.params ?? {};
  const itemId = params.project_phase_revenue_item_id;
  const unfolded = {
    costItemId: params.project_phase_cost_item_id,
    actualId: params.project_phase_revenue_item_actual_id,
    isShowingActuals: current?.name.includes('revenue-items.show.actual'),
  };

  return (
    <RecordPage
      from={modelTask}
      title="Phase"
      icon="layers"
      width="full"
      header={(phase) => ({
        title: phase.name,
        actions: <EstimateSetChoice projectId={projectId} selected={estimateSet} onChange={setChosenSetId} />,
      })}
    >
      {(phase) => (
        <PhaseCard
          key={JSON.stringify([itemId, unfolded])}
          {...{ projectId, phase, estimateSet }}
          title="Revenue Items"
          unfoldedOf={({ id }) => (!itemId || id === itemId ? unfolded : undefined)}
          afterDestroy={() => navigate('~phases', { replace: true })}
        />
      )}
    </RecordPage>
  );
});
