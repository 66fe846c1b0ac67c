import { useViewState } from '@core/views/use-view-state';
import { ProductionChart } from '@features/monitoring/live/chart/production-chart';
import { MonitoringDetails } from '@features/monitoring/live/monitoring-details';
import { TruckSupply } from '@features/monitoring/live/panels/truck-supply';
import { PlanMonitor } from '@features/monitoring/live/plan-monitor';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

export interface LiveProductionProps {
  planId: string;
  /** If true, the day's trucks, tickets and map are left out. */
  isChartOnly?: boolean;
}

export const LiveProduction = observer(function LiveProduction({ planId, isChartOnly }: LiveProductionProps) {
  const monitor = useViewState(PlanMonitor, { planId });

  return (
    <Loaded from={monitor} empty={{ icon: 'search', title: 'Plan not found' }}>
      {(plan) => {
        const props = { monitor, plan };
        if (isChartOnly) return <ProductionChart {...props} />;

        return (
          <>
            <MonitoringDetails {...props} />
            <TruckSupply {...props} />
          </>
        );
      }}
    </Loaded>
  );
});
