import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { AdminOptions } from '@features/communications/assistant/admin-options';
import { addDays } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { SessionUser } from '@session/user/session-user';
import { filters } from '@ui/filters/filters';
import { namedAsWritten } from '@ui/filters/named-as-written';
import type { Period } from '@ui/reports/periods';
import { reportScreen } from '@ui/reports/report-screen';
import { idOptions } from '@ui/selects/option';
import { dateRangeOptions } from '../date-range-options';
import {
  baseSet,
  filtersFor,
  isCreatedWithin,
  passesFilter,
  type QuestionsType,
  type QuickFilter,
  type TriageQuestion,
} from '../triage/triage-filters';

const DAYS_SHOWN = 30;

const LAST_DAYS = {
  default: (today) => ({ startOn: addDays(today, -DAYS_SHOWN), endOn: today }),
  presets: dateRangeOptions,
  offersSingleDay: true,
} satisfies Period;

export class TriageScreen extends reportScreen(
  LAST_DAYS,
  namedAsWritten({
    q: filters.search({ label: 'Search questions', isLocal: true, typingPause: 0 }),
    isTriaged: filters.yesNo({
      label: 'State',
      default: 'false',
      yes: 'Triaged',
      no: 'Open',
      isClearable: false,
    }),
    assignedTo: filters.choice({
      label: 'Assigned to',
      options: (screen) => idOptions(screen.use(AdminOptions).all.value ?? [], 'name'),
      loadedBy: (screen) => screen.use(AdminOptions).all,
    }),
  }),
) {
  @tracked accessor quickFilter: QuickFilter | null = null;

  /** The states for which this visit has loaded all questions, and not only those of one administrator. */
  readonly completeSets = new Set<QuestionsType>();

  get questionsType(): QuestionsType {
    return this.isTriaged === 'true' ? 'triaged' : 'un-triaged';
  }

  get quickFilters(): QuickFilter[] {
    return filtersFor(this.#choice);
  }

  get selectedFilter(): QuickFilter {
    const { quickFilter, quickFilters, questionsType } = this;
    return quickFilter && quickFilters.includes(quickFilter) ? quickFilter : questionsType;
  }

  /** The questions that pass all filters. */
  get questions(): TriageQuestion[] {
    const { userId } = this.use(SessionUser);
    const zone = readersZone(this.use(Clock));

    return baseSet(this.use(Store).peekAll('triage-management-system.question'), this.#choice).filter(
      (question) =>
        passesFilter(question, this.selectedFilter, userId) && isCreatedWithin(question, this.period, zone),
    );
  }

  get #choice() {
    return {
      questionsType: this.questionsType,
      assignedTo: this.assignedTo,
      searchText: this.q.trim(),
    };
  }
}

export class TriageRoute extends Route {
  override screen = this.screenState(TriageScreen);

  override modelTask = modelTask(this, function* (): Flow<true> {
    const { assignedTo, questionsType, completeSets } = this.screen;
    if (completeSets.has(questionsType)) return true;

    yield* this.use(QueryAll).perform('triage-management-system.question', {
      filter: { 'is-triaged': questionsType === 'triaged', ...(assignedTo && { assigned_to: assignedTo }) },
      include: 'assigned-to,asked-by,answer,answer.feedback',
      sort: '-created-at',
      page: { limit: 20 },
    });
    if (!assignedTo) completeSets.add(questionsType);

    return true;
  });

  /** Others may triage questions before the next visit, so all of them must be loaded again. */
  override deactivate(): void {
    this.screen.completeSets.clear();
  }
}
