import { routeView } from '@core/router/route-view';
import { ListFilters } from '@ui/filters/list-filters';
import { NumberInput } from '@ui/inputs/number-input';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AttributeSummary } from '../attribute-summary';
import { LANE, type LaneLevel } from '../lane-levels';
import { LaneMonitoringRoute } from './lane-monitoring.route';

export const LaneMonitoringView = routeView(LaneMonitoringRoute, ({ screen }) => {
  const { startOn, endOn } = screen.period;
  const top: LaneLevel = {
    attributes: screen.filterType ? [screen.filterType] : LANE,
    filters: {
      broker: screen.params.branch_id,
      date_min: startOn,
      date_max: endOn,
      ...screen.filter,
    },
    contexts: [],
  };

  return (
    <PageLayout
      title="Lane Monitoring"
      subtitle="What hauling costs on each way from a plant to a job site"
      icon="route"
      width="full"
      toolbar={
        <ListFilters screen={screen}>
          <NumberInput
            label="Target cost per truck hour"
            isLabelHidden
            prefix="Target $"
            suffix="per truck hour"
            className="w-full sm:w-64"
            value={screen.targetCostPerHour}
            onChange={screen.setTargetCostPerHour}
          />
        </ListFilters>
      }
    >
      {/* With the key, a change of the filters closes the tables that the user has opened. */}
      <Levels key={JSON.stringify(top)} top={top} targetCostPerHour={screen.targetCostPerHour} />
    </PageLayout>
  );
});

/** Shows the open tables. If the user opens another row, the tables below it close and their requests are cancelled. */
const Levels = observer(function Levels({
  top,
  targetCostPerHour,
}: {
  top: LaneLevel;
  targetCostPerHour: number;
}) {
  const [levels, setLevels] = useState([top]);

  return (
    <div className="grid grid-cols-1 gap-4">
      {levels.map((level, depth) => (
        <AttributeSummary
          key={JSON.stringify(level)}
          level={level}
          targetCostPerHour={targetCostPerHour}
          onOpen={(below) => setLevels([...levels.slice(0, depth + 1), below])}
        />
      ))}
    </div>
  );
});
