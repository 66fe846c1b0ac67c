import { useOpens } from '@features/shell/links/use-opens';
import { Btn } from '@ui/buttons/btn';
import { LoadingRows } from '@ui/loading/loading-rows';
import { onDemand } from '@ui/loading/on-demand';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { LiveProductionProps } from './live-production';

// Loads the code of the monitor only when the user opens it.
const LiveProduction = onDemand(
  async () => (await import('./live-production')).LiveProduction,
  <LoadingRows />,
);

interface Props extends LiveProductionProps {
  /** Use this with `onToggle` if the address says whether the chart is open. */
  isOpen?: boolean;
  onToggle?: (isOpen: boolean) => void;
}

/** Shows the plan's live production. It is closed at first, because it loads the whole day and goes on refreshing. */
export const PlanProduction = observer(function PlanProduction({
  isOpen: isOpenInHost,
  onToggle,
  ...production
}: Props) {
  const [isOpenHere, setOpenHere] = useState(false);
  const opensPlans = useOpens('job-production-plan');
  const isOpen = isOpenInHost ?? isOpenHere;

  if (!opensPlans) return null;

  return (
    <div className="grid grid-cols-1 gap-4">
      <div>
        <Btn icon="chart-bar" aria-expanded={isOpen} onClick={() => (onToggle ?? setOpenHere)(!isOpen)}>
          {isOpen ? 'Hide Production' : 'Show Production'}
        </Btn>
      </div>
      {isOpen && <LiveProduction key={production.planId} {...production} />}
    </div>
  );
});
