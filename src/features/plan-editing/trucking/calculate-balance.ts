import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep, waitUntil } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { liveShiftsOf } from '@features/shifts/plan-shifts/plan-shifts';
import { titleize } from '@lib/text/casing';
import { CYCLE_PARAMETERS } from '@records/plans/segments/truck-cycle';

export type Calculator = RecordOf<'job-production-plan-supply-demand-balance-calculator'>;

const PAUSE_MS = 500;

/**
 * Lets the server compare a plan's trucks with its needs. With `useObservedSupplyParameters`, it takes the trucks that have come so
 * far. Call this in a restartable task, so that several quick changes make one request.
 */
export function* calculateBalance(
  plan: RecordOf<'job-production-plan'>,
  { useObservedSupplyParameters = false } = {},
): Flow<Calculator> {
  yield* sleep(PAUSE_MS);
  yield* waitUntil(
    () => ![plan, ...plan.peek('jobProductionPlanSegments')].some((record) => record.isSaving),
  );

  return yield* saveValues(plan.use(Store).create('job-production-plan-supply-demand-balance-calculator'), {
    jobProductionPlan: plan,
    useObservedSupplyParameters,
  });
}

/** Everything that a calculation depends on. If this changes, its result is out of date. */
export function balanceInputsOf(plan: RecordOf<'job-production-plan'>): string {
  return JSON.stringify([
    [plan.startAt, plan.jobSiteStartAt, plan.parallelProductionCount, plan.plannedNonProductionTruckCount],
    CYCLE_PARAMETERS.map((name) => plan[name]),
    plan.rundownSegments.stretches.map(({ segment, postDuration }) => [
      postDuration,
      segment.quantity,
      segment.cycle,
    ]),
    liveShiftsOf(plan).map((shift) => [shift.startAt, shift.endAt, shift.isPlannedProductive]),
  ]);
}

/** Names the values that the plan lacks. Without them, no shifts can be built to match its demand. */
export function missingPrerequisitesForBalancedShiftCreation(
  calculator: Pick<Calculator, 'areTransactionPrerequisites' | 'transactionPrerequisites'> | undefined,
): string[] {
  if (!calculator || calculator.areTransactionPrerequisites) return [];

  return Object.entries(calculator.transactionPrerequisites[0] ?? {}).flatMap(([name, isMet]) =>
    isMet ? [] : titleize(name.toLowerCase().replaceAll(/[_-]+/g, ' ')),
  );
}
