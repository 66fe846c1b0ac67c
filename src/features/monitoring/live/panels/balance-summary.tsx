import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { supplyDemandBalances } from '@records/plans/balances/supply-demand-balances';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { observer } from 'mobx-react-lite';
import type { MonitorProps } from '../plan-monitor';
import { whole } from './quantity-text';

const hours = (minutes: number) => formatNumber(minutes / 60, { precision: 1 });
const average = (trucks: number | null) => formatNumber(trucks, { precision: 1 });

/** Compares the trucks that were there with the trucks that the loads needed. A screen on a wall must not show costs. */
export const BalanceSummary = observer(function BalanceSummary({
  monitor,
  hidesCosts,
}: MonitorProps & { hidesCosts?: boolean }) {
  const { planned, actual } = monitor.calculators;
  const figures = supplyDemandBalances({
    balances: actual?.coercedActualBalances ?? [],
    plannedBalances: planned?.coercedPlannedBalances ?? [],
  });
  if (figures.isInvalid) return null;

  return (
    <CardCells>
      <CardCell
        label="Truck Hours Supplied"
        hint={joinPresent(
          [
            `${average(figures.averageActualTrucks)} trucks on average`,
            figures.averagePlannedTrucks !== null && `${average(figures.averagePlannedTrucks)} planned`,
          ],
          ', ',
        )}
      >
        {hours(figures.supply)}
      </CardCell>
      <CardCell label="Truck Hours Needed" hint={`${hours(figures.demand)} under load`}>
        {hours(figures.practicalDemand)}
      </CardCell>
      <CardCell label="Practical Surplus" hint={`${hours(figures.practicalSurplus)} truck hours`}>
        {`${whole((figures.practicalSurplusPct ?? 0) * 100)}%`}
      </CardCell>
      {!hidesCosts && (
        <CardCell label="Cost of Surplus" hint={`of ${formatNumber(figures.cost, { format: '$0,0' })}`}>
          {formatNumber(figures.practicalSurplusCost, { format: '$0,0' })}
        </CardCell>
      )}
    </CardCells>
  );
});
