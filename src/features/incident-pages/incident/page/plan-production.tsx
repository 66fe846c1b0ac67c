import { useViewState } from '@core/views/use-view-state';
import { ProductionChart } from '@features/monitoring/live/chart/production-chart';
import { PlanMonitor } from '@features/monitoring/live/plan-monitor';
import { Btn } from '@ui/buttons/btn';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  planId: string;
}

/** The plan's live production. It starts closed, since it loads the whole day and keeps polling. */
export function PlanProduction(props: Props) {
  const [isOpen, setOpen] = useState(false);

  return (
    <div className="grid grid-cols-1 gap-4">
      <div>
        <Btn icon="chart-bar" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {isOpen ? 'Hide Production' : 'Show Production'}
        </Btn>
      </div>
      {isOpen && <Production key={props.planId} {...props} />}
    </div>
  );
}

const Production = observer(function Production({ planId }: Props) {
  const monitor = useViewState(PlanMonitor, { planId });

  return (
    <Loaded from={monitor} empty={{ icon: 'search', title: 'Plan not found' }}>
      {(plan) => <ProductionChart monitor={monitor} plan={plan} />}
    </Loaded>
  );
});
