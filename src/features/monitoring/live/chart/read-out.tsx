import { formatNumber } from '@lib/numbers/format-number';
import { compact, isPresent } from '@lib/values/presence';
import { ChartTooltip } from '@ui/charts/chart-tooltip';
import { Marker } from '@ui/charts/marks';
import { PointerLayer } from '@ui/charts/pointer-layer';
import { observer } from 'mobx-react-lite';
import { type PointerEvent, useRef } from 'react';
import { quantityText } from '../panels/quantity-text';
import { plannedTonsAt } from '../production/planned-quantity';
import type { Drawing } from './drawing';

/** Shows the chart's values at the pointer. A drag with the mouse selects a range. */
export const ReadOut = observer(function ReadOut({ chart, plot, xScale, tonsScale, formatTime }: Drawing) {
  const left = useRef<number | null>(null);
  const { plan, monitor } = chart.props;
  const at = chart.mouseAt;

  const index = at
    ? plan.transactions.findLastIndex(({ transactionAt }) => +transactionAt <= +at + 1000)
    : -1;
  const ticket = plan.transactions[index];
  const tons = (ticket && plan.tonsTotals.get(ticket)) ?? 0;
  const planned = at && plannedTonsAt(plan.segments, at);
  const rate = at && at <= plan.lastRefreshedAt && plan.actualProductionData.findLast(({ x }) => x <= at);
  const balance = at && monitor.calculators.actual?.coercedActualBalances.find((minute) => minute.at >= at);

  const lines = compact([
    at && formatTime(at),
    `Delivered: ${quantityText(plan, tons)}`,
    isPresent(planned) && `Planned: ${quantityText(plan, planned)}`,
    rate && `Rate: ${formatNumber(rate.y, { precision: 0 })} tons per hour`,
    balance && `Trucks: ${balance.supply}, needed: ${balance.practicalDemand}`,
  ]);

  function press(event: PointerEvent) {
    if (event.pointerType === 'touch' || event.button !== 0 || !(event.target instanceof Element)) return;

    event.target.setPointerCapture(event.pointerId);
    left.current = event.target.getBoundingClientRect().left;
    chart.startDrawing(xScale.invert(event.clientX - left.current));
  }

  function release() {
    if (left.current !== null) chart.endGesture();
    left.current = null;
  }

  return (
    <g
      onPointerDown={press}
      onPointerMove={({ clientX }) =>
        left.current !== null && chart.drawTo(xScale.invert(clientX - left.current))
      }
      onPointerUp={release}
      onPointerCancel={release}
    >
      <PointerLayer
        {...{ plot, index }}
        label="Time"
        stops={plan.transactions.map(({ transactionAt }) => xScale(transactionAt))}
        valueText={lines.join(', ')}
        onMove={(x) => (chart.mouseAt = xScale.invert(x))}
        onLeave={() => (chart.mouseAt = null)}
      />
      {at && !chart.isDragging && (
        <>
          <Marker plot={plot} x={xScale(at)} y={tonsScale(tons)} color="blue" />
          <ChartTooltip plot={plot} x={xScale(at)} lines={lines} />
        </>
      )}
    </g>
  );
});
