import { useViewState } from '@core/views/use-view-state';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { countOf } from '@lib/text/pluralize';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { Card, CardBody } from '@ui/cards/card';
import { CardCell, CardCells } from '@ui/cards/card-cells';
import { Expandable } from '@ui/layout/expandable';
import { Spinner } from '@ui/loading/spinner';
import { EmptyState } from '@ui/states/empty-state';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { BalanceChart } from './balance-chart';
import { BalanceState } from './balance-state';
import { ShiftDemandDialog } from './shift-demand-dialog';

export const BalanceCard = observer(function BalanceCard({ plan }: PlanEditorProps) {
  const state = useViewState(BalanceState, { plan });
  const { calculation, calculator, balance } = state;

  return (
    <>
      <Card
        title="Supply and demand"
        subtitle="The trucks that the segments need, against the shifts that are planned."
        isLoading={calculation.isLoading}
        shouldAnimate={false}
        actions={calculation.isComputing && !calculation.isLoading && <Spinner />}
      >
        {calculation.errors.length > 0 && (
          <CardBody>
            <FailedPart heading={calculator && 'The figures below are out of date'} from={calculation} />
          </CardBody>
        )}
        {calculator &&
          (balance.rampUpPoints.length === 0 ? (
            <CannotComputeReasons state={state} />
          ) : (
            <Balance state={state} />
          ))}
      </Card>

      {state.showShiftCreator && (
        <ShiftDemandDialog
          plan={plan}
          demand={balance.rampUpPoints}
          onClose={() => (state.showShiftCreator = false)}
        />
      )}
    </>
  );
});

const CannotComputeReasons = observer(function CannotComputeReasons({ state }: { state: BalanceState }) {
  const { missingPrerequisites: missing, balance } = state;
  const reasons = state.reasons.value?.map((reason) => <p key={reason}>{reason}</p>) ?? [];

  return (
    <EmptyState
      isCompact
      title="The demand for trucks cannot be worked out yet"
      description={
        balance.loadCount > 0 ? (
          'The planned loads take more than a week, or one has a wrong time.'
        ) : missing.length === 0 ? (
          reasons
        ) : (
          <>
            <p>Still missing: {missing.join(', ')}.</p>
            {reasons.length > 0 && <Expandable label="Details">{reasons}</Expandable>}
          </>
        )
      }
    />
  );
});

const Balance = observer(function Balance({ state }: { state: BalanceState }) {
  const { plan } = state.props;
  const { minutes, rampUpPoints, loadCount, truckCount } = state.balance;

  const needed = rampUpPoints.at(-1)?.demand ?? 0;
  const surplus = truckCount - needed;
  const otherTrucks = state.calculator?.plannedNonProductionTruckCount;
  const removable = plan.cancellableJobScheduleShifts.length;

  return (
    <>
      <CardCells>
        <CardCell label="Loads">{loadCount}</CardCell>
        <CardCell
          label="Trucks needed"
          hint={otherTrucks ? `and ${otherTrucks} for other work` : 'at the peak'}
        >
          {needed}
        </CardCell>
        <CardCell
          label="Trucks planned"
          tone={surplus < 0 ? 'red' : undefined}
          hint={surplus === 0 ? 'in balance' : `${Math.abs(surplus)} ${surplus < 0 ? 'too few' : 'to spare'}`}
        >
          {truckCount}
        </CardCell>
      </CardCells>

      <CardBody>
        <BalanceChart minutes={minutes} timeZoneId={zoneOf(plan)} />
      </CardBody>

      <BtnWell chrome="footer" align="end" size="sm">
        {removable > 0 && (
          <Btn
            isPending={state.deleteExistingPlannedShiftsTask.isRunning}
            onClick={state.deleteExistingPlannedShiftsTask.start}
          >
            Remove {countOf(removable, 'Planned Shift')}
          </Btn>
        )}
        <Btn
          icon="magic"
          isDisabled={state.calculation.isComputing || state.calculation.errors.length > 0}
          onClick={() => (state.showShiftCreator = true)}
        >
          Build Shifts from Demand
        </Btn>
      </BtnWell>
    </>
  );
});
