import { paletteColor } from '@lib/colors/palette';
import { compact } from '@lib/values/presence';
import { ValueAxis } from '@ui/charts/axes';
import { FadingMarks } from '@ui/charts/fading-marks';
import { Dots, Line } from '@ui/charts/marks';
import { scaleLinear } from 'd3-scale';
import { observer } from 'mobx-react-lite';
import { cycleMinutesOf } from '../production/truck-activity';
import type { Drawing } from './drawing';
import { surplusBands, surplusColors } from './surplus-bands';

const BAND_HEIGHT = 10;

/** Draws the planned, the delivered and the expected quantity. */
export const QuantityLayer = observer(function QuantityLayer({ chart, plot, xScale, tonsScale }: Drawing) {
  const { plan } = chart.props;
  const scales = { xScale, yScale: tonsScale };
  const trend = plan.productionRateTrendEquation;

  const actual = [...plan.tonsTotals].map(([ticket, y]) => ({ x: ticket.transactionAt, y, ticket }));
  const planned = plan.segments.flatMap(({ startAt, endAt, startQuantity, endQuantity }) => [
    { x: startAt, y: startQuantity },
    { x: endAt, y: endQuantity },
  ]);
  const projected = compact([
    actual.at(-1),
    ...plan.projectedTransactions.map((load) => ({ x: load.transactionAt, y: load.tonsTotal })),
  ]);
  const trendEndAt =
    trend &&
    new Date(Math.min(+chart.axis.endAt, +trend.getTime(Math.max(plan.plannedTons ?? 0, plan.tons))));

  return (
    <FadingMarks className="pointer-events-none">
      {chart.shows('planned') && <Line {...scales} points={planned} color="grey" />}
      {chart.shows('projected') && <Line {...scales} points={projected} color="blue" isDashed />}
      {chart.shows('trend') && trend && trendEndAt && (
        <Line
          {...scales}
          points={[trend.trendStartsAt, trendEndAt].map((x) => ({ x, y: trend.getQuantity(x) }))}
          color="green"
          width={1.5}
        />
      )}
      <Line {...scales} points={actual} color="blue" />

      {/* A line without length and with round ends looks like a dot. So one path draws all tickets of a material. */}
      {chart.materials
        .filter(({ key }) => !chart.hiddenMaterialIds.includes(key))
        .map(({ key, color }) => (
          <path
            key={key}
            d={actual
              .map(({ x, y, ticket }) =>
                (ticket.materialTypeId ?? '') === key ? `M${xScale(x)},${tonsScale(y)}h0` : '',
              )
              .join('')}
            stroke={paletteColor(color)}
            strokeWidth={7}
            strokeLinecap="round"
          />
        ))}
      {plan.isLive && (
        <line
          x1={xScale(plan.lastRefreshedAt)}
          x2={xScale(plan.lastRefreshedAt)}
          y2={plot.height}
          className="stroke-line-strong"
        />
      )}
    </FadingMarks>
  );
});

/** Draws circles around the selected ticket, or around all tickets of the selected shift. */
export const SelectionLayer = observer(function SelectionLayer({ chart, xScale, tonsScale }: Drawing) {
  const { plan, monitor } = chart.props;
  const tickets = monitor.selectedShift?.transactions ?? compact([monitor.selectedTransaction]);
  const points = tickets.map((ticket) => ({ x: ticket.transactionAt, y: plan.tonsTotals.get(ticket) ?? 0 }));

  return <Dots {...{ xScale, points }} yScale={tonsScale} color="orange" radius={5} />;
});

/** Draws the series that uses the right axis: the tons per hour, or the minutes of each cycle. */
export const PaceLayer = observer(function PaceLayer({ chart, plot, xScale, rateScale }: Drawing) {
  const { plan } = chart.props;

  if (chart.shows('rate'))
    return (
      <>
        <ValueAxis plot={plot} scale={rateScale} label="tons per hour" side="right" />
        <Line
          xScale={xScale}
          yScale={rateScale}
          points={plan.actualProductionData}
          color="teal"
          width={1.5}
        />
      </>
    );

  const points = plan.brokerShifts.flatMap(({ transactions }) => {
    const minutes = cycleMinutesOf(transactions);
    return transactions
      .slice(1)
      .map(({ transactionAt }, index) => ({ x: transactionAt, y: minutes[index] ?? 0 }));
  });
  if (!chart.shows('cycles') || points.length === 0) return null;

  const most = Math.max(...points.map(({ y }) => y));
  const yScale = scaleLinear([0, 10 * Math.ceil((most + 1) / 10)], [plot.height, 0]);

  return (
    <>
      <ValueAxis plot={plot} scale={yScale} label="cycle minutes" side="right" />
      <Dots {...{ xScale, yScale, points }} color="purple" />
    </>
  );
});

/** Draws two strips at the top. They show the minutes with too many or too few trucks, as planned and as they really were. */
export const SurplusLayer = observer(function SurplusLayer({ chart, xScale }: Drawing) {
  const { planned, actual } = chart.props.monitor.calculators;
  const strips = [
    { name: 'Planned', balances: planned?.coercedPlannedBalances ?? [] },
    { name: 'Actual', balances: actual?.coercedActualBalances ?? [] },
  ];
  const colorOf = surplusColors(strips.flatMap(({ balances }) => balances));

  return strips.map(
    ({ name, balances }, row) =>
      balances.length > 0 && (
        <g key={name} transform={`translate(0 ${row * (BAND_HEIGHT + 1)})`}>
          {surplusBands(balances).map(({ startAt, endAt, practicalSurplus }) => (
            <rect
              key={+startAt}
              x={xScale(startAt)}
              width={xScale(endAt) - xScale(startAt)}
              height={BAND_HEIGHT}
              fill={colorOf(practicalSurplus)}
            />
          ))}
          <text
            x={2}
            y={BAND_HEIGHT - 2}
            paintOrder="stroke"
            strokeWidth={3}
            className="fill-ink stroke-surface text-[9px]"
          >
            {name}
          </text>
        </g>
      ),
  );
});
