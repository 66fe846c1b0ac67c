import { Service } from '@core/services/service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { LoadedOnce } from '@data/loading/loaded-once';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { belongsToOwner, ownerFilterOf, planOwnerOf } from '@features/plans/navigation/plan-owner';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { FilterHost } from '@ui/filters/filter';
import type { BoardPlan } from '../records/schedule';
import { BOARD_PLAN } from './board-query';

const SERVER_FILTERS = ['ultimate_material_types', 'planner', 'project_manager', 'project'] as const;

interface Choice {
  value: string;
  label: string;
}

type ChoicesOf = (plan: BoardPlan) => Maybe<Choice>[];

type FilterInfo = RecordOf<'job-production-plan-model-filter-info'>;

/** Keeps the server's filter choices for each range of days that the board has shown. */
class BoardFilterInfos extends Service {
  private readonly infos = new Map<string, LoadedOnce<FilterInfo>>();

  forScope(scopeFilters: Record<string, string>): LoadedOnce<FilterInfo> {
    const key = JSON.stringify(scopeFilters);
    const info = this.infos.get(key) ?? new LoadedOnce(this, () => this.ask(scopeFilters));
    this.infos.set(key, info);

    return info;
  }

  private *ask(scopeFilters: Record<string, string>): Flow<FilterInfo> {
    const info = this.use(Store).create('job-production-plan-model-filter-info');

    return yield* saveValues(info, { scopeFilters, filterKeys: SERVER_FILTERS.join(',') });
  }
}

/** For a filter that the client applies. Its options come from the loaded plans, so that none leads to an empty board. */
export function amongPlans(choicesOf: ChoicesOf) {
  return {
    sentAs: false,
    options: (screen: FilterHost) => uniqueSorted(choicesOfLoadedPlans(screen, choicesOf)),
  } as const;
}

/**
 * For a filter that the server applies. Once it is set, only matching plans are loaded, so the server names the other options.
 */
export function amongShownDays(filter: (typeof SERVER_FILTERS)[number], choicesOf: ChoicesOf) {
  const options = (screen: FilterHost) => {
    const pairs = infoOf(screen).value?.pairsOf(filter) ?? [];
    const named = pairs.map(([id, label]) => ({ value: String(id), label: label ?? String(id) }));

    return uniqueSorted([...choicesOfLoadedPlans(screen, choicesOf), ...named]);
  };

  return { sentAs: filter, isMultiple: true, options, loadedBy: infoOf };
}

function infoOf(screen: FilterHost) {
  const owner = planOwnerOf(screen.router.current?.params ?? {});
  // Only the board has these filters, so its screen has a `dateRange`.
  const { startOn, endOn } = (screen as FilterHost & { dateRange: DayRange }).dateRange;

  return screen
    .use(BoardFilterInfos)
    .forScope({ ...ownerFilterOf(owner), start_on_min: startOn, start_on_max: endOn });
}

function choicesOfLoadedPlans(screen: FilterHost, choicesOf: ChoicesOf): Choice[] {
  const owner = planOwnerOf(screen.router.current?.params ?? {});

  return screen
    .use(Store)
    .peekAll(BOARD_PLAN)
    .filter((plan) => belongsToOwner(plan, owner))
    .flatMap((plan) => compact(choicesOf(plan)));
}

function uniqueSorted(choices: readonly Choice[]): Choice[] {
  return sortBy(uniqBy(choices, 'value'), 'label');
}
