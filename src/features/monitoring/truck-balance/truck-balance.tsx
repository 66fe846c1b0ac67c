import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { countOf } from '@lib/text/pluralize';
import type { TruckCountBalances } from '@records/plans/balances/segment-balances-service';
import type { SegmentBalance } from '@records/plans/segments/segment-balance';
import { FinancialRights } from '@session/rights/financial-rights';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { NumberInput } from '@ui/inputs/number-input';
import { Expandable } from '@ui/layout/expandable';
import { ApplyBtn, ApplyScope } from '@ui/overlays/apply-btn';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { PavingRate } from './paving-rate';
import { PlanTimeAxis } from './plan-time-axis';
import { triedOwnValue } from './trial';
import { TruckBalanceState } from './truck-balance-state';

const CYCLE_INPUTS = [
  { name: 'drivingMinutesPerCycle', label: 'Driving', suffix: 'min' },
  { name: 'materialSiteMinutesPerCycle', label: 'At the material site', suffix: 'min' },
  { name: 'productionMinutesPerTruck', label: 'At the job site', suffix: 'min' },
  { name: 'tonsPerCycle', label: 'Load', suffix: 'tons' },
] as const;

const COST_INPUTS = [
  { name: 'costPerTruckHour', label: 'Truck hour', suffix: '$' },
  { name: 'costPerCrewHour', label: 'Crew hour', suffix: '$' },
] as const;

const MOST_ROWS = 100;

/** Shows how many trucks to order. With too few, the crew waits, and with too many, the trucks do. */
export const TruckBalance = observer(function TruckBalance({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const state = useViewState(TruckBalanceState, { plan });
  const { canUserViewCustomerFinancials: seesCosts } = useService(FinancialRights);
  const { simulations, best } = state;

  if (plan.jobProductionPlanSegments.length === 0)
    return (
      <EmptyState
        isCompact
        title="The plan has no segments"
        description="Plan what is placed, and how fast, to see how many trucks it takes."
      />
    );

  const hasPlanTrial = Object.keys(state.typed.plan).length > 0;
  const needsManager = !seesCosts && COST_INPUTS.some(({ name }) => state.planValueOf(name) === null);

  return (
    <>
      <CardBody>
        <PlanTimeAxis plan={plan} />
      </CardBody>
      <FailedPart heading="The balance could not be worked out" from={simulations} />
      {state.missing.length > 0 ? (
        <AlertBox tone="blue">
          To find the best truck count, {needsManager && 'a manager has to '}enter{' '}
          {new Intl.ListFormat('en').format(state.missing)}.
        </AlertBox>
      ) : (
        best && <Best state={state} best={best} seesCosts={seesCosts} />
      )}

      <ApplyScope>
        <CardBody className="grid grid-cols-1 gap-3">
          <p className="font-medium">Try other values</p>
          <div className="grid grid-cols-2 items-end gap-3 md:grid-cols-3 xl:grid-cols-6">
            {[...CYCLE_INPUTS, ...(seesCosts ? COST_INPUTS : [])].map(({ name, label, suffix }) => (
              <NumberInput
                key={name}
                {...{ label, suffix }}
                min={0}
                value={state.planValueOf(name)}
                onChange={(value) => state.tryOnPlan(name, value)}
              />
            ))}
          </div>
          <div className="flex flex-wrap items-center gap-2">
            {plan.meta.current_user_can_update && (
              <ApplyBtn
                size="sm"
                variant="primary"
                isDisabled={!hasPlanTrial}
                isPending={state.savePlanTask.isRunning}
                onClick={() => state.savePlanTask.start()}
              >
                Save to Plan
              </ApplyBtn>
            )}
            <Btn size="sm" isDisabled={state.typed === state.applied && !hasPlanTrial} onClick={state.reset}>
              Reset
            </Btn>
            <p className="text-xs text-ink-subtle">Nothing changes on the plan until it is saved.</p>
          </div>
        </CardBody>
      </ApplyScope>

      {best?.segmentBalances.map((balance) => (
        <SegmentRow key={balance.segment.id} {...{ state, balance, seesCosts }} />
      ))}
      {best && state.missing.length === 0 && (
        <CardBody>
          <Expandable label="All truck counts">
            <Scenarios scenarios={simulations.value ?? []} best={best} seesCosts={seesCosts} />
          </Expandable>
        </CardBody>
      )}
      <CardBody>
        <Expandable label="Paving rate calculator">
          <PavingRate density={plan.defaultLbsPerCubicFoot} />
        </Expandable>
      </CardBody>
    </>
  );
});

interface BestProps {
  state: TruckBalanceState;
  best: TruckCountBalances;
  seesCosts: boolean;
}

const Best = observer(function Best({ state, best, seesCosts }: BestProps) {
  const { crewBalance, truckerBalance } = best.planBalance;
  const otherTrucks = state.props.plan.plannedNonProductionTruckCount;
  const isStale = state.isDirty || state.simulations.isComputing;

  return (
    <div aria-busy={isStale} className={isStale ? 'opacity-60' : undefined}>
      <CardCells>
        <CardCell
          label="Best Truck Count"
          hint={otherTrucks ? `${otherTrucks} of them for other work` : undefined}
        >
          {String(best.truckCount)}
        </CardCell>
        {seesCosts && <CardCell label="Trucks Waiting">{formatCurrency(truckerBalance)}</CardCell>}
        {seesCosts && <CardCell label="Crew Waiting">{formatCurrency(crewBalance)}</CardCell>}
      </CardCells>
      {state.hasPassedManyTrucks && (
        <AlertBox tone="yellow">
          The search went past 50 trucks. Check the load and the minutes of a cycle.
        </AlertBox>
      )}
    </div>
  );
});

interface SegmentProps {
  state: TruckBalanceState;
  balance: SegmentBalance<RecordOf<'job-production-plan-segment'>>;
  seesCosts: boolean;
}

const SegmentRow = observer(function SegmentRow({ state, balance, seesCosts }: SegmentProps) {
  const { segment, truckerBalance, crewBalance, bufferMinutes } = balance;
  const tried = state.typed.segments[segment.id] ?? {};
  const name = segment.materialType?.displayName ?? segment.description ?? 'Pause';
  const waste = truckerBalance > 0 ? 'trucks waiting' : 'crew waiting';

  return (
    <CardBody className="grid grid-cols-1 gap-1">
      <p className="flex flex-wrap justify-between gap-2">
        <span className="font-medium">
          {name}
          {segment.quantity ? ` · ${countOf(segment.quantity, 'ton')}` : ''}
        </span>
        {state.missing.length === 0 && (
          <span className="text-ink-muted tabular-nums">
            {formatNumber(bufferMinutes, { precision: 0 })} min to spare in a cycle
            {seesCosts && ` · ${formatCurrency(truckerBalance + crewBalance)} of ${waste}`}
          </span>
        )}
      </p>
      {segment.isProductive && (
        <Expandable label={`Cycle of ${name}`}>
          <ApplyScope>
            <div className="grid grid-cols-2 items-end gap-3 md:grid-cols-4">
              {CYCLE_INPUTS.map((input) => (
                <NumberInput
                  key={input.name}
                  label={input.label}
                  suffix={input.suffix}
                  min={0}
                  hint={
                    input.name === 'drivingMinutesPerCycle' && state.estimatedIds.includes(segment.id)
                      ? 'Estimated'
                      : undefined
                  }
                  value={triedOwnValue(segment, input.name, state.typed) ?? null}
                  placeholder={state.planValueOf(input.name)?.toString()}
                  onChange={(value) => state.tryOnSegment(segment, input.name, value)}
                />
              ))}
            </div>
            <div className="mt-3 flex flex-wrap gap-2">
              <Btn
                size="sm"
                isPending={state.estimateTask.isRunning}
                onClick={() => state.estimateTask.start(segment)}
              >
                Estimate Driving
              </Btn>
              {state.props.plan.meta.current_user_can_update && (
                <ApplyBtn
                  size="sm"
                  variant="primary"
                  isDisabled={Object.keys(tried).length === 0}
                  isPending={state.saveSegmentTask.isRunning}
                  onClick={() => state.saveSegmentTask.start(segment)}
                >
                  Save to Segment
                </ApplyBtn>
              )}
            </div>
          </ApplyScope>
        </Expandable>
      )}
    </CardBody>
  );
});

interface ScenariosProps {
  scenarios: readonly TruckCountBalances[];
  best: TruckCountBalances;
  seesCosts: boolean;
}

/** Lists the results for each number of trucks. If there are more than a hundred, it lists those around the best one. */
function Scenarios({ scenarios, best, seesCosts }: ScenariosProps) {
  const from = Math.max(0, Math.min(scenarios.indexOf(best) - MOST_ROWS / 2, scenarios.length - MOST_ROWS));

  return (
    <DataTable
      aria-label="All truck counts"
      rows={scenarios.slice(from, from + MOST_ROWS)}
      rowKey={({ truckCount }) => String(truckCount)}
      rowOptions={(each) => ({ tone: each === best ? 'green' : undefined })}
      columns={[
        { header: 'Trucks', type: 'number', value: ({ truckCount }) => truckCount },
        {
          header: 'Minutes to Spare',
          type: 'number',
          isWideOnly: seesCosts,
          value: ({ segmentBalances }) =>
            Math.max(...segmentBalances.map(({ bufferMinutes }) => bufferMinutes)),
          format: { precision: 0 },
        },
        {
          header: 'Trucks Waiting',
          type: 'number',
          hidden: !seesCosts,
          value: ({ planBalance }) => planBalance.truckerBalance,
          format: { type: 'currency' },
        },
        {
          header: 'Crew Waiting',
          type: 'number',
          hidden: !seesCosts,
          value: ({ planBalance }) => planBalance.crewBalance,
          format: { type: 'currency' },
        },
      ]}
    />
  );
}
