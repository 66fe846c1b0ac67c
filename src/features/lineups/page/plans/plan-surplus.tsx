import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { countOf } from '@lib/text/pluralize';
import type { ViewPlan } from '@records/lineup-view/plan';
import { coerceBalance } from '@records/plans/balances/wire-balances';
import { zoneOf } from '@records/zones/zone-of';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { SurplusChart } from './surplus-chart';

/**
 * Shows when the plan has too many or too few trucks. The server works this out again when a shift is added, moved or removed, or
 * when the sum differs, because the planner has changed what the plan hauls.
 */
export const PlanSurplus = observer(function PlanSurplus({ plan }: { plan: ViewPlan }) {
  const balances = useComputedTask(
    {
      shifts: plan.liveShifts.map((shift) => [shift.startAt?.getTime(), shift.endAt?.getTime()]),
      sum: plan.balance?.sumPlannedPracticalSurplus,
    },
    function* ({ shifts }) {
      if (shifts.length === 0) return [];

      const calculator = plan.use(Store).create('job-production-plan-supply-demand-balance-calculator');
      yield* saveValues(calculator, { jobProductionPlanId: plan.id });

      const planned = calculator.plannedBalances.map(coerceBalance);
      // The values are copied, so the record can go. A card makes a new one each time when the user scrolls to it.
      calculator.unloadRecord();
      return planned;
    },
  );

  if (balances.errors.length > 0) return <FailedPart from={balances} />;
  if (!plan.startAt || !plan.savedEndAt) return null;

  return (
    <SurplusChart
      title={surplusLabel(plan.balance?.surplusNoOfTrucks)}
      startAt={plan.startAt}
      endAt={plan.savedEndAt}
      timeZoneId={zoneOf(plan)}
      balances={balances.value ?? []}
    />
  );
});

function surplusLabel(trucks: number | undefined): string {
  if (trucks === undefined) return 'Truck surplus';
  if (trucks === 0) return 'Trucks match the need';

  return `${countOf(Math.abs(trucks), 'truck')} ${trucks > 0 ? 'over' : 'short'}`;
}
