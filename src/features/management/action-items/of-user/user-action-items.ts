import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable, PagedLoadable } from '@core/tasks/loadable';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import type { Query } from '@data/server/query';
import { addDays, dayOf, startOfDay } from '@lib/dates/day';
import { readersZone } from '@lib/dates/zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { Clock } from '@platform/clock/clock';
import { UiStorage } from '@platform/storage/ui-storage';
import { ACTION_ITEM_INDEX_INCLUDES } from '@records/action-items/action-item';
import { SessionUser } from '@session/user/session-user';
import { hasChosenStatus, isChosen } from '../lists/filter-rules';
import { belongsToOrganization, organizationFilter } from '../responsible-organization';
import type { UserActionItemsScreen } from './user-action-items-screen';

type ActionItem = RecordOf<'action-item'>;

export const TAB_TITLES = {
  'recent-activity': 'This Week',
  all: 'Team Member Of',
  overdue: 'Overdue',
  'is-responsible': 'Responsible For',
  closed: 'Completed',
  incidents: 'Related to Incidents',
  organization: 'Organization',
};

/** These tabs load page by page. The others load everything at once. */
const PAGED_TABS = ['all', 'closed', 'organization'];

const SEARCH = 'search';
const META = { action_item: 'statuses,kinds,priorities' };
const QUERY = { sort: '-created-at', include: ACTION_ITEM_INDEX_INCLUDES } satisfies Query;

/** Loads the action items of one user. The address has the tab, or the text to search for. */
export class UserActionItems extends ViewState<{ userId: string; screen: UserActionItemsScreen }> {
  @tracked private accessor results: Readonly<Partial<Record<string, ActionItem[]>>> = {};

  private readonly pages = new InfiniteScroll(this, 'action-item');

  private readonly loadTask = task(this, { policy: 'restartable', captureErrors: true }, function* (): Flow {
    const { resultKey } = this;
    const items = yield* this.load();

    this.results = { ...this.results, [resultKey]: items };
  });

  override setUp(): void {
    this.watch(
      () => [
        this.props.userId,
        this.shownTab,
        this.props.screen.q,
        JSON.stringify(this.props.screen.organization),
      ],
      () => this.loadTask.start(),
    );
  }

  get title(): string {
    const titles: Partial<Record<string, string>> = { ...TAB_TITLES, [SEARCH]: 'Search Results' };

    return titles[this.shownTab] ?? 'Action Items';
  }

  get list(): Loadable<readonly ActionItem[]> | PagedLoadable<ActionItem> {
    if (this.isPaged) return this.pages;

    const { isRunning, serverErrors, start } = this.loadTask;
    return { value: this.results[this.resultKey], isLoading: isRunning, errors: serverErrors, retry: start };
  }

  get items(): ActionItem[] {
    const { statusFilters, kindFilters, responsiblePerson } = this.props.screen;

    return (this.isPaged ? this.pagedItems : (this.results[this.resultKey] ?? [])).filter(
      (item) =>
        !item.isActionItemDeleted &&
        isChosen(statusFilters, item.status) &&
        isChosen(kindFilters, item.kind) &&
        isChosen(responsiblePerson, item.responsiblePersonId),
    );
  }

  private get shownTab(): string {
    const { q, selectedTab } = this.props.screen;

    return q.trim() ? SEARCH : selectedTab;
  }

  /** A result belongs to one tab and one search text. Otherwise, an old result would show below a new text. */
  private get resultKey(): string {
    return `${this.shownTab}/${this.props.screen.q.trim()}`;
  }

  private get isPaged(): boolean {
    return (
      PAGED_TABS.includes(this.shownTab) &&
      (this.shownTab !== 'organization' || !!this.props.screen.organization)
    );
  }

  private get pagedItems(): ActionItem[] {
    const { userId, screen } = this.props;
    const { organization } = screen;

    const isOnTab = (item: ActionItem) =>
      this.shownTab === 'organization'
        ? organization &&
          belongsToOrganization(item, organization) &&
          hasChosenStatus(screen.statusFilters, item)
        : item.isCompleted === (this.shownTab === 'closed');

    return sortByDescending(
      this.pages.records.filter((item) => item.actionItemTeamMembersIds.includes(userId) && isOnTab(item)),
      (item) => item.createdAt?.getTime(),
    );
  }

  /** Loads the items of a tab. For a tab with pages, this returns none, because `pages` has them. */
  private *load(): Flow<ActionItem[]> {
    const { userId, screen } = this.props;
    const onTeam = { 'team-member': userId };
    const open = { ...onTeam, 'is-completed': false };

    switch (this.shownTab) {
      case SEARCH:
        return yield* this.loadAll({ filter: { ...onTeam, q: screen.q.trim() } });
      case 'recent-activity':
        return yield* this.loadAll({
          filter: { ...open, 'updated-at-min': this.aWeekAgo },
          meta: META,
          sort: '-updated-at',
        });
      case 'incidents':
        return yield* this.loadAll({ filter: { ...onTeam, 'source-type': 'Incident' } });
      case 'overdue': {
        const overdue = (yield* this.loadAll({ filter: open })).filter(({ status }) => status === 'overdue');
        return overdue.length > 0
          ? yield* this.loadAll({ filter: { ...open, id: overdue.map(({ id }) => id) } })
          : [];
      }
      case 'is-responsible': {
        const items = yield* this.loadAll({
          filter: { 'responsible-person-id': userId, 'is-completed': false },
        });
        this.noteViewed('lastViewedResponsibleActionItemsAt');
        return items;
      }
      case 'all':
        yield* this.loadFirstPage({ filter: open, meta: META });
        this.noteViewed('lastViewedOpenActionItemsAt');
        return [];
      case 'closed':
        yield* this.loadFirstPage({ filter: { ...onTeam, 'is-completed': true } });
        return [];
      case 'organization':
        if (screen.organization)
          yield* this.loadFirstPage({ filter: { ...onTeam, ...organizationFilter(screen.organization) } });
        return [];
      default:
        return [];
    }
  }

  private loadAll(query: Query): Run<ActionItem[]> {
    return this.use(QueryAll).perform('action-item', { ...QUERY, ...query });
  }

  private loadFirstPage(query: Query): Run<unknown> {
    return this.pages.loadFirstPage({ ...QUERY, ...query, page: { limit: 10 } });
  }

  private get aWeekAgo(): Date {
    const clock = this.use(Clock);

    return startOfDay(addDays(dayOf(clock.now(), readersZone(clock)), -7), readersZone(clock));
  }

  private noteViewed(key: string): void {
    if (this.props.userId === this.use(SessionUser).userId)
      this.use(UiStorage).set(key, this.use(Clock).now());
  }
}
