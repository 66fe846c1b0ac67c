import { errorObjectsOf } from '@core/errors/server-error';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { failuresOf, sleep } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { InfiniteScroll } from '@data/paging/infinite-scroll';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { incidentsQuery, reloadListedIncident } from '@features/incidents/lists/incident-query';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { ReportIncident } from '@records/incidents/report/report-incidents';
import type { FeedScreen } from './feed-screen';

const PAGE_SIZE = 25;

/** A pause in which the user sees that the next incident has opened. */
const SETTLE_MS = 500;

/** Loads the newest incidents. One incident is open. */
export class IncidentsFeed extends ViewState<{ screen: FeedScreen }> {
  readonly pages = new InfiniteScroll(this, 'incident.report.incident');

  /** The open incident, if the list lacks it. After "Back", or from a link, it may be further down than the first page. */
  readonly unlisted = computedTask(
    this,
    () => {
      const { selectedIncident: id } = this.props.screen;
      return this.pages.isLoaded && !this.incidents.some((each) => each.id === id) ? id : '';
    },
    function* (id): Flow<ReportIncident | undefined> {
      return id ? yield* reloadListedIncident(this.use(Store), id) : undefined;
    },
  );

  /** Belongs to the app, not to the page. So changes that are waiting are saved even if the user leaves. */
  readonly changeStatusTask = task(
    { app: this.app },
    { policy: 'enqueue' },
    function* (incident: ReportIncident, status: string): Flow {
      const failures = yield* failuresOf([saveValues(incident, { status })]);
      // By now, the next incident may be open.
      for (const { detail } of errorObjectsOf(failures))
        incident.use(FlashMessages).error(detail, { label: incident.title });
    },
  );

  readonly closeAndNextTask = task(this, function* (incident: ReportIncident): Flow {
    this.step(1);
    yield* this.changeStatusTask.performUnlinked(incident, 'closed');
    yield* sleep(SETTLE_MS);
  });

  readonly reloadIncidentTask = task(this, { policy: 'restartable' }, function* (id: string): Flow {
    yield* reloadListedIncident(this.use(Store), id);
  });

  override setUp(): void {
    this.watch(
      () => this.props.screen.serverFilter,
      (filter) =>
        this.pages.start({ ...incidentsQuery(filter), sort: '-start-at', page: { limit: PAGE_SIZE } }),
    );
  }

  get incidents(): ReportIncident[] {
    const { type, selectedTab } = this.props.screen;

    return (this.pages.value ?? []).filter(
      (incident) =>
        (type === 'all' || incident.recordSchema.resource === type) &&
        (selectedTab !== 'following' || incident.meta.is_current_user_notifiable),
    );
  }

  get selected(): ReportIncident | undefined {
    const listed = this.incidents.find(({ id }) => id === this.props.screen.selectedIncident);

    return listed ?? this.unlisted.current.value;
  }

  select(incident: ReportIncident | undefined): void {
    this.props.screen.changeParam('selectedIncident', incident?.id ?? null);
  }

  /** Opens the next or the previous incident. After the last and before the first one, none is open. */
  step(by: 1 | -1): void {
    const { incidents, selected } = this;
    if (!selected) return;

    const index = incidents.indexOf(selected) + by;
    this.select(incidents[index]);
    if (index >= incidents.length - 2) this.pages.loadMore();
  }
}
