/*
 * Supplies the choices of the board's filters. Choices are read from plans already in the store,
 * and for filters sent to the server they are joined with the names it gives for the window. Both
 * kinds end as one list without repeated values, sorted by label.
 */
import { Service } from '@core/services/service';
import { optionList } from '@data/loading/option-list';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { belongsToOwner, ownerFilterOf, planOwnerOf } from '@features/plans/navigation/plan-owner';
import type { Day } from '@lib/dates/day';
import type { DayRange } from '@lib/dates/day-ranges';
import { sortByLetters } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { compact, type Maybe } from '@lib/values/presence';
import type { FilterHost } from '@ui/filters/filter';
import type { BoardPlan } from '../records/schedule';
import { BOARD_PLAN } from './board-query';

/**
 * These names go to the server as filter keys and also limit which filters amongWindow accepts, so
 * a new server filter has to be added here.
 */
const SERVER_FILTERS = ['ultimate_material_types', 'planner', 'project_manager', 'project'] as const;

interface Choice {
  value: string;
  label: string;
}

type ChoicesOf = (plan: BoardPlan) => Maybe<Choice>[];

class BoardFilterInfos extends Service {
  /**
   * Asks by saving a new info record whose scope is the owner and the window; the saved record
   * then gives the pairs for each filter.
   */
  readonly forWindow = optionList(
    this,
    function* (kind: 'broker' | 'customer', id: string, startOn: Day, endOn: Day) {
      const owner = ownerFilterOf({ organizationModelName: kind, organizationId: id });

      return yield* saveValues(this.use(Store).create('job-production-plan-model-filter-info'), {
        scopeFilters: { ...owner, start_on_min: startOn, start_on_max: endOn },
        filterKeys: SERVER_FILTERS.join(','),
      });
    },
  );
}

/** For a filter that the client applies: what the loaded plans have, so that no choice leads to an empty board. */
export function amongPlans(choicesOf: ChoicesOf) {
  return { sentAs: false, options: (screen: FilterHost) => tidied(heldChoices(screen, choicesOf)) } as const;
}

/** For a filter that the server applies. Once it is set the other plans are not loaded, so the server names theirs. */
export function amongWindow(filter: (typeof SERVER_FILTERS)[number], choicesOf: ChoicesOf) {
  const options = (screen: FilterHost) => {
    // Until the answer is there, the list is empty and only the choices of plans in the store are
    // offered.
    const pairs = infoOf(screen).value?.pairsOf(filter) ?? [];
    // Ids become strings so that they match the values taken from plans. A pair of 12 and no label
    // becomes value '12' with label '12'.
    const named = pairs.map(([id, label]) => ({ value: String(id), label: label ?? String(id) }));

    return tidied([...heldChoices(screen, choicesOf), ...named]);
  };

  return { sentAs: filter, isMultiple: true, options, loadedBy: infoOf };
}

function infoOf(screen: FilterHost) {
  const { organizationModelName, organizationId } = planOwnerOf(screen.router.current?.params ?? {});
  // Only the board's screen has these filters.
  const { startOn, endOn } = (screen as FilterHost & { dateRange: DayRange }).dateRange;

  return screen.use(BoardFilterInfos).forWindow(organizationModelName, organizationId, startOn, endOn);
}

function heldChoices(screen: FilterHost, choicesOf: ChoicesOf): Choice[] {
  // The owner comes from the current route, and plans of any other owner in the store add no
  // choices.
  const owner = planOwnerOf(screen.router.current?.params ?? {});

  return screen
    .use(Store)
    .peekAll(BOARD_PLAN)
    .filter((plan) => belongsToOwner(plan, owner))
    .flatMap((plan) => compact(choicesOf(plan)));
}

function tidied(choices: readonly Choice[]): Choice[] {
  return sortByLetters(uniqBy(choices, 'value'), 'label');
}
