import { useService } from '@core/services/use-service';
import { MaterialDemandForecast } from '@features/materials/demand-forecast/material-demand-forecast';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Heading } from '@ui/layout/heading';
import { observer } from 'mobx-react-lite';
import { useCrewBoard } from '../board-context';

/** Shows the materials that the plants must make for the visible plans. */
export const BoardForecast = observer(function BoardForecast() {
  const { screen, customerIds, days, range } = useCrewBoard();
  const { branchId } = useService(NavHierarchy);
  const { status, projectManager, project, planner, materialType, window, direction } = screen;

  return (
    <section className="grid grid-cols-1 gap-3">
      <Heading className="font-semibold">Material Demand Forecast</Heading>
      <MaterialDemandForecast
        brokerId={branchId}
        {...range}
        status={status}
        projectManagerId={projectManager}
        projectId={project}
        plannerId={planner}
        customerIds={customerIds}
        selectedMaterialTypeIds={materialType ? [materialType] : []}
        dates={days}
        windows={window === 'day' || window === 'night' ? [window] : ['day', 'night']}
        directions={
          direction === 'inbound' || direction === 'outbound' ? [direction] : ['outbound', 'inbound']
        }
      />
    </section>
  );
});
