import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { sleep, waitUntil } from '@core/tasks/waits';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { titleize } from '@lib/text/casing';

export type Calculator = RecordOf<'job-production-plan-supply-demand-balance-calculator'>;

const PAUSE_MS = 500;

/** Has the server set a plan's trucks against its needs. For a restartable task: a burst of changes is one request. */
export function* calculateBalance(plan: RecordOf<'job-production-plan'>): Flow<Calculator> {
  yield* sleep(PAUSE_MS);
  yield* waitUntil(
    () => ![plan, ...plan.peek('jobProductionPlanSegments')].some((record) => record.isSaving),
  );

  return yield* saveValues(plan.use(Store).create('job-production-plan-supply-demand-balance-calculator'), {
    jobProductionPlan: plan,
  });
}

/** In words, what the plan lacks before shifts can be built to match its demand. */
export function missingPrerequisitesForBalancedShiftCreation(
  calculator: Pick<Calculator, 'areTransactionPrerequisites' | 'transactionPrerequisites'> | undefined,
): string[] {
  if (!calculator || calculator.areTransactionPrerequisites) return [];

  return Object.entries(calculator.transactionPrerequisites[0] ?? {}).flatMap(([name, isMet]) =>
    isMet ? [] : titleize(name.toLowerCase().replaceAll(/[_-]+/g, ' ')),
  );
}
