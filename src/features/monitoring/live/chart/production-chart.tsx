import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart, type Plot } from '@ui/charts/chart';
import { ChartLegend } from '@ui/charts/chart-legend';
import { timeScale, valueScale } from '@ui/charts/scales';
import { observer } from 'mobx-react-lite';
import { BalanceSummary } from '../panels/balance-summary';
import { usePlanTime } from '../panels/use-plan-time';
import { type ChartProps, ChartState, SERIES } from './chart-state';
import { PaceLayer, QuantityLayer, SelectionLayer, SurplusLayer } from './production-layers';
import { DetectedLayer, IncidentsLayer, RangeLayer } from './range-layers';
import { DetectedIncidents, RangePanel } from './range-panel';
import { ReadOut } from './read-out';

/** Draws the day's quantity beside the planned one. The user can select a range of time in it, and save it as an incident. */
export const ProductionChart = observer(function ProductionChart(props: ChartProps) {
  const chart = useViewState(ChartState, props);
  const { hiddenSeries, hiddenMaterialIds } = chart;
  const hasBalances = !!props.monitor.calculators.actual;

  return (
    <Card
      title="Production"
      actions={
        !props.preventRangeSelection && (
          <Btn size="sm" onClick={chart.markRecentRange}>
            Mark a Range
          </Btn>
        )
      }
    >
      <CardBody className="grid grid-cols-1 gap-1">
        <Chart label="Production against the plan" height={340} hasRightAxis>
          {(plot) => <Layers chart={chart} plot={plot} />}
        </Chart>
        <div className="flex flex-wrap justify-center gap-x-4">
          <ChartLegend
            items={chart.materials}
            onPick={chart.toggleMaterial}
            isOn={(id) => !hiddenMaterialIds.includes(id)}
          />
          <ChartLegend
            items={SERIES}
            onPick={chart.toggleSeries}
            isOn={(key) => !hiddenSeries.includes(key)}
          />
        </div>
        {hasBalances && (
          <p className="text-center text-xs text-ink-subtle">
            The strips show planned and actual trucks: orange is too few, purple too many.
          </p>
        )}
      </CardBody>
      <RangePanel chart={chart} />
      {!props.preventRangeSelection && <DetectedIncidents chart={chart} />}
      <BalanceSummary {...props} hidesCosts={props.preventRangeSelection} />
    </Card>
  );
});

const Layers = observer(function Layers({ chart, plot }: { chart: ChartState; plot: Plot }) {
  const { plan } = chart.props;
  const { unit, perTon } = plan.display;
  const most = Math.max(plan.tons, plan.plannedTons ?? 0, plan.projectedTransactions.at(-1)?.tonsTotal ?? 0);
  const quantityScale = valueScale(plot, [most * perTon]);

  const drawing = {
    chart,
    plot,
    xScale: timeScale(plot, [chart.axis.startAt, chart.axis.endAt]).clamp(true),
    tonsScale: (tons: number) => quantityScale(tons * perTon),
    rateScale: valueScale(
      plot,
      plan.actualProductionData.map(({ y }) => y * 1.2),
    ),
    formatTime: usePlanTime(plan),
  };

  return (
    <>
      <ValueAxis plot={plot} scale={quantityScale} label={unit} />
      <ChartTimeAxis plot={plot} xScale={drawing.xScale} timeZoneId={plan.zone} pattern="h:mm A" />
      <SurplusLayer {...drawing} />
      <IncidentsLayer {...drawing} />
      <PaceLayer {...drawing} />
      <QuantityLayer {...drawing} />
      <SelectionLayer {...drawing} />
      {!chart.props.preventRangeSelection && <ReadOut {...drawing} />}
      <DetectedLayer {...drawing} />
      <RangeLayer {...drawing} />
    </>
  );
});
