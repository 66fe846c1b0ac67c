import { refusal } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { Masking } from '@data/masking/masking';
import { Store } from '@data/store/store';
import { Clock } from '@platform/clock/clock';
import { NetworkStatus } from '@platform/network/network-status';
import { CurrentPosition, PositionBlocked } from '@session/location/current-position';
import { SessionUser } from '@session/user/session-user';
import { loadIdOf, loadsOf, tonsByMaterial } from './loads';

const TYPE = 'job-production-plan-inspectable-summary';

const NEVER_OPENED =
  'You are offline, and this plan has not been opened on this device before. It loads once the connection is back.';

const HEADING = [
  'id',
  'developer-id',
  'customer-company-name',
  'planner-name',
  'job-name',
  'job-number',
  'start-on',
  'start-time',
  'job-site-name',
];

type Summary = RecordOf<typeof TYPE>;

/** A plan's loads for their inspector. Without a connection, the page shows the loads that were loaded last. */
export class InspectedPlan extends ViewState<{ planId: string }> {
  /** When the server last returned the loads. */
  @tracked accessor lastUpdatedAt: Date | null = null;
  /** The inspector's position. */
  @tracked accessor position: { lat: number; lng: number } | undefined;

  /** Loads again as soon as the connection is back. */
  readonly loading = computedTask(
    this,
    () => [this.props.planId, this.use(NetworkStatus).isOffline],
    () => this.load(),
  );

  /** Loads the verdicts and events of the loads. If this fails, the loads stay on the page. */
  readonly recordedTask = task(
    this,
    { policy: 'restartable', captureErrors: { prefix: 'recorded' } },
    (ticketIds: readonly string[]) => this.fetchRecorded(ticketIds),
  );

  /** The inspector or the device has refused to tell the position. From then on, only a click on the button asks for it. */
  @tracked accessor isPositionBlocked = false;

  /** Finds the inspector's position. Without one, events are recorded without a place. */
  readonly locateTask = task(
    this,
    { policy: 'drop', captureErrors: true },
    function* (options?: { isAutomatic: boolean }): Flow {
      try {
        const { latitude: lat, longitude: lng } = yield* this.use(CurrentPosition).locate(options);
        this.position = { lat, lng };
        this.isPositionBlocked = false;
      } catch (failure) {
        this.isPositionBlocked = failure instanceof PositionBlocked;
        throw failure;
      }
    },
  );

  get loads() {
    const masking = this.use(Masking);

    return loadsOf(this.loading.value?.materialTransactions ?? []).map((load) => ({
      ...load,
      trucker_company_name: masking.shown('company-name', load.trucker_company_name),
      origin_name: masking.shown('job-name', load.origin_name),
      material_type_display_name: masking.shown('material-type', load.material_type_display_name),
    }));
  }

  get materialTypeSummaries() {
    return tonsByMaterial(
      this.loads,
      this.use(Store)
        .peekAll('material-transaction-inspection')
        .filter(({ isNew, isDeleted }) => !isNew && !isDeleted),
    );
  }

  private *load(): Flow<Summary> {
    const { isOffline } = this.use(NetworkStatus);
    const summary = isOffline ? this.storedSummary : yield* this.fetch();
    if (!summary) throw refusal(NEVER_OPENED);

    if (!isOffline) yield* this.recordedTask.perform(summary.materialTransactions.map(loadIdOf));
    // Inspectors walk about, so each refresh asks for their position again. An administrator who acts as an inspector is
    // somewhere else.
    const canLocate = !this.isPositionBlocked && !this.use(SessionUser).isMasquerading;
    if (summary.currentUserCanInspect && canLocate) this.locateTask.start({ isAutomatic: true });

    return summary;
  }

  private get storedSummary(): Summary | undefined {
    return this.use(Store).peek(TYPE, this.props.planId);
  }

  private *fetch(): Flow<Summary> {
    const { planId: id } = this.props;

    try {
      const summary = yield* this.use(Store).find(TYPE, id, { reload: true });
      this.lastUpdatedAt = this.use(Clock).now();

      return summary;
    } catch (failure) {
      if (this.storedSummary) return this.storedSummary;
      throw failure;
    }
  }

  /** Loads the plan's heading, and the inspections and events of its loads. */
  private *fetchRecorded(ticketIds: readonly string[]): Flow {
    const filter = { 'material-transaction': ticketIds.join(',') };
    const page = { limit: Math.max(ticketIds.length, 1) };
    const queryAll = this.use(QueryAll);

    yield* this.use(Store).query(`${TYPE}-lite`, {
      filter: { id: this.props.planId },
      fields: { 'job-production-plan-inspectable-summaries': HEADING.join(',') },
      sort: '-start-on',
    });
    yield* queryAll.perform('material-transaction-inspection', {
      filter,
      page,
      loadSinglePage: true,
      include:
        'material-transaction-inspection-rejections,material-transaction-inspection-rejections.unit-of-measure',
    });
    yield* queryAll.perform('site-event', {
      filter,
      page,
      include: 'material-transaction',
      loadSinglePage: ticketIds.length === 0,
    });
  }
}
