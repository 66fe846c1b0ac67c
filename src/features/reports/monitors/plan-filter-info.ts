import type { Params } from '@core/router/route-name';
import type { Owner } from '@core/services/owner';
import type { RecordOf } from '@core/store/record-types';
import { type ComputedTask, computedTask } from '@core/tasks/computed-task';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { DayRange } from '@lib/dates/day-ranges';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Filter, FilterHost } from '@ui/filters/filter';
import { filters } from '@ui/filters/filters';
import { idOptions } from '@ui/selects/option';
import { monitoredFilter } from './monitored';

type FilterInfo = RecordOf<'job-production-plan-model-filter-info'>;

interface WithFilterInfo extends FilterHost {
  readonly filterInfo: ComputedTask<FilterInfo>;
}

/**
 * Loads the choices for a report's filters: the planners, sites or materials of the plans in its period. Store the result on the
 * screen as `filterInfo`.
 */
export function planFilterInfo(
  screen: Owner & { readonly period: DayRange; readonly params: Params },
  filterKeys: string,
): ComputedTask<FilterInfo> {
  const scope = (): Record<string, string> => ({
    start_on_min: screen.period.startOn,
    start_on_max: screen.period.endOn,
    ...monitoredFilter(screen.params),
  });

  return computedTask(screen, scope, function* (scopeFilters) {
    const info = screen.use(Store).create('job-production-plan-model-filter-info');

    try {
      return yield* saveValues(info, { scopeFilters: { ...scopeFilters }, filterKeys });
    } catch (failure) {
      screen.use(FlashMessages).error('Problem fetching filter info.');
      throw failure;
    }
  });
}

/** Returns a filter that offers only what the loaded plans have. The screen needs a `filterInfo`. */
export function planChoice(
  offered: 'plannerOptions' | 'materialSiteOptions' | 'ultimateMaterialTypeOptions',
  filter: Filter & { isMultiple?: boolean },
): Filter {
  const infoOf = (screen: FilterHost) => (screen as WithFilterInfo).filterInfo;

  return filters.choice({
    ...filter,
    loadedBy: infoOf,
    options: (screen) => idOptions(infoOf(screen).value?.[offered] ?? [], 'name'),
  });
}
