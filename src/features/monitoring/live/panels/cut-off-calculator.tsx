import { useService } from '@core/services/use-service';
import { timeZoneAbbreviation } from '@lib/dates/format-in-zone';
import { timeOf } from '@lib/dates/time-of-day';
import { toggled } from '@lib/lists/membership';
import { Clock } from '@platform/clock/clock';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { ChartTimeAxis, ValueAxis } from '@ui/charts/axes';
import { Chart } from '@ui/charts/chart';
import { Line } from '@ui/charts/marks';
import { timeScale, valueScale } from '@ui/charts/scales';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { countSteps } from '../production/count-steps';
import { cutOffTime, cycleForRate } from '../production/cut-off';
import { workingSpans } from '../production/truck-activity';
import type { MonitoredPlan } from '../records/monitored-plan';
import { minutesText, quantityText, whole } from './quantity-text';
import { usePlanTime } from './use-plan-time';

const negativeError = (value: number | null) =>
  value !== null && value < 0 ? 'This cannot be negative.' : undefined;

/**
 * Lets the user try out a cut-off time, another target or fewer trucks. The values only change the projection, and are never
 * saved.
 */
export const CutOffCalculator = observer(function CutOffCalculator({ plan }: { plan: MonitoredPlan }) {
  const clock = useService(Clock);
  const time = usePlanTime(plan);
  const excluded = plan.shiftsExcludedFromCutOffCalculationIds;
  const last = plan.projectedTransactions.at(-1);

  function aimAt(rate: number | null) {
    plan.cutOffTargetRate = rate;

    // Calculates from the observed cycle each time. Otherwise the "1" in "120" would already change the cycle from which the "12"
    // is calculated.
    plan.cutOffAvgCycleMinutes = null;
    plan.cutOffAvgCycleMinutes = cycleForRate(rate, plan);
  }

  return (
    <>
      <CardCells>
        <CardCell label="Projected Total">{quantityText(plan, last?.tonsTotal ?? plan.tons)}</CardCell>
        <CardCell label="Loads to Come">{String(plan.projectedTransactions.length)}</CardCell>
        <CardCell label="Projected Rate" hint="tons per hour">
          {whole(plan.projectedProductionRate)}
        </CardCell>
        <CardCell label="At a Cycle Of">{minutesText(plan.projectedCycleMinutes)}</CardCell>
      </CardCells>
      <CardBody className="grid grid-cols-1 gap-4">
        <div className="grid grid-cols-1 gap-3 sm:grid-cols-3">
          <TimeOfDayInput
            label="Cut-off time"
            hint={`In ${timeZoneAbbreviation(plan.zone, clock.now()) ?? ''}.`}
            isClearable
            workStart={plan.startAt && timeOf(plan.startAt, plan.zone)}
            value={plan.cutOffPlanTime && timeOf(plan.cutOffPlanTime, plan.zone)}
            onChange={(text) => (plan.cutOffPlanTime = text ? cutOffTime(text, plan, clock.now()) : null)}
          />
          <NumberInput
            label="Target tons"
            placeholder={whole(plan.plannedTons)}
            value={plan.cutOffPlanTons}
            error={negativeError(plan.cutOffPlanTons)}
            onChange={(tons) => (plan.cutOffPlanTons = tons)}
          />
          <NumberInput
            label="Target rate"
            suffix="tons/h"
            value={plan.cutOffTargetRate}
            error={negativeError(plan.cutOffTargetRate)}
            onChange={aimAt}
            onCommit={() => {
              if (plan.cutOffTargetRate !== null) plan.cutOffTargetRate = Math.round(plan.cutOffTargetRate);
            }}
          />
        </div>

        <fieldset className="grid grid-cols-1 gap-2 sm:grid-cols-2">
          <legend className="mb-2 font-medium">Trucks that go on hauling</legend>
          {plan.brokerShifts.map(({ id, label, isActive, lastProjectedTransaction: load }) => (
            <Checkbox
              key={id}
              label={label}
              hint={
                load
                  ? `Last load at ${time(load.transactionAt)}`
                  : isActive
                    ? 'No further load'
                    : 'Not working'
              }
              value={isActive && !excluded.includes(id)}
              isDisabled={!isActive}
              onChange={() => (plan.shiftsExcludedFromCutOffCalculationIds = toggled(excluded, id))}
            />
          ))}
        </fieldset>
        {excluded.length > 0 && (
          <Btn
            size="sm"
            className="justify-self-start"
            onClick={() => (plan.shiftsExcludedFromCutOffCalculationIds = [])}
          >
            Count All Trucks
          </Btn>
        )}
        <TrucksWorking plan={plan} />
      </CardBody>
    </>
  );
});

const TrucksWorking = observer(function TrucksWorking({ plan }: { plan: MonitoredPlan }) {
  const points = countSteps(workingSpans(plan.brokerShifts));
  const { zone } = plan;
  if (points.length === 0) return null;

  return (
    <Chart label="Trucks working over time" height={160}>
      {(plot) => {
        const xScale = timeScale(
          plot,
          points.map(({ x }) => x),
        );
        const yScale = valueScale(
          plot,
          points.map(({ y }) => y),
        );

        return (
          <>
            <ValueAxis plot={plot} scale={yScale} label="trucks working" />
            <ChartTimeAxis {...{ plot, xScale }} timeZoneId={zone} pattern="h:mm A" />
            <Line {...{ xScale, yScale, points }} color="blue" />
          </>
        );
      }}
    </Chart>
  );
});
