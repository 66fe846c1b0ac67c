import { BalanceChart } from '@features/plan-editing/trucking/balance-chart';
import { Card, CardBody } from '@ui/cards/card';
import { observer } from 'mobx-react-lite';
import type { MonitorProps } from '../plan-monitor';

/**
 * Compares, for each minute, the trucks that were there with the trucks that the loads needed. Before the first load, it shows
 * the planned numbers.
 */
export const TruckSupply = observer(function TruckSupply({ monitor, plan }: MonitorProps) {
  const actual = monitor.calculators.actual?.coercedActualBalances ?? [];
  const minutes = actual.length > 0 ? actual : (monitor.calculators.planned?.coercedPlannedBalances ?? []);
  if (minutes.length === 0) return null;

  return (
    <Card title="Truck Supply and Demand">
      <CardBody>
        <BalanceChart
          minutes={minutes}
          timeZoneId={plan.zone}
          supplyLabel={minutes === actual ? 'Trucks there' : undefined}
        />
      </CardBody>
    </Card>
  );
});
