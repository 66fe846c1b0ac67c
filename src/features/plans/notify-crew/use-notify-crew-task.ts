import type { RecordOf } from '@core/store/record-types';
import { failuresOf } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import type { Query } from '@data/server/query';

type Plan =
  | RecordOf<'crew-assignment-only.job-production-plan'>
  | RecordOf<'lineup.notify-crew.job-production-plan'>;

/** Turns the notification of these plans' crews on or off. If one plan is refused, the others are still saved. */
export function useNotifyCrewTask(query: Pick<Query, 'fields'> = {}) {
  return useTask(
    { policy: 'enqueue', captureErrors: true },
    function* (plans: readonly Plan[], isNotifyingCrew: boolean) {
      const [failure] = yield* failuresOf(
        plans.map((plan) => saveValues(plan, { isNotifyingCrew }, { ...query })),
      );
      if (failure) throw failure;
    },
  );
}
