import { tracked } from '@core/reactive/tracked';
import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Flow } from '@core/tasks/run';
import { modelTask } from '@data/loading/model-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { addDays } from '@lib/dates/day';
import { Clock } from '@platform/clock/clock';
import { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { SessionUser } from '@session/user/session-user';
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

export class TriageScreen extends Screen {
  @queryParam({ refreshModel: true }) accessor assignedTo = '';
  @queryParam({ refreshModel: true }) accessor isTriaged = false;
  @queryParam({ replace: true }) accessor q = '';

  @tracked accessor quickFilter: QuickFilter | null = null;
  @tracked accessor range = this.#lastDays;

  /** The states of which this visit has loaded every question, and not just one administrator's. */
  readonly completeSets = new Set<QuestionsType>();

  get questionsType(): QuestionsType {
    return this.isTriaged ? 'triaged' : 'un-triaged';
  }

  get filters(): QuickFilter[] {
    return filtersFor(this.#choice);
  }

  get selectedFilter(): QuickFilter {
    const { quickFilter, filters, questionsType } = this;
    return quickFilter && filters.includes(quickFilter) ? quickFilter : questionsType;
  }

  /** Everything on show. */
  get questions(): TriageQuestion[] {
    const { userId } = this.use(SessionUser);
    const { timeZoneId } = this.use(Clock);

    return baseSet(this.use(Store).peekAll('triage-management-system.question'), this.#choice).filter(
      (question) =>
        passesFilter(question, this.selectedFilter, userId) &&
        isCreatedWithin(question, this.range, timeZoneId),
    );
  }

  get #choice() {
    return {
      questionsType: this.questionsType,
      assignedTo: this.assignedTo,
      searchText: this.q.trim(),
    };
  }

  get #lastDays() {
    const today = this.use(DateTimeFormatter).today();
    return { startOn: addDays(today, -DAYS_SHOWN), endOn: today };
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

  /** By the next visit others may have triaged some. */
  override deactivate(): void {
    this.screen.completeSets.clear();
  }
}
