import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { FlashMessages } from '@platform/flash/flash-messages';

export type FilterInfo = RecordOf<'job-production-plan-model-filter-info'>;

/** What a report's plans can be narrowed by: loaded again whenever their scope changes. */
export function planFilterInfo(
  owner: Owner,
  filterKeys: string,
  scope: () => Readonly<Record<string, string>>,
): ComputedTask<FilterInfo> {
  return computedTask(owner, scope, function* (scopeFilters) {
    const info = owner.use(Store).create('job-production-plan-model-filter-info');

    try {
      return yield* saveValues(info, { scopeFilters: { ...scopeFilters }, filterKeys });
    } catch (failure) {
      owner.use(FlashMessages).error('Problem fetching filter info.');
      throw failure;
    }
  });
}
