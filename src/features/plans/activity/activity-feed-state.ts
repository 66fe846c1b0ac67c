import type { ErrorObject } from '@core/errors/server-error';
import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { all } from '@core/tasks/waits';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { IncrementalLoad } from '@data/polling/incremental-load';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import type { BroadcastMessage } from '@features/plans/broadcasts/broadcast-message';
import { JobProductionPlanSummaryService } from '@features/plans/summary/job-production-plan-summary';
import { commentsOn, fetchCommentsOn } from '@features/record-controls/comments/comments-on';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import type { Maybe } from '@lib/values/presence';
import { withoutAbandoned } from '@records/incidents/without-abandoned';
import { SessionUser } from '@session/user/session-user';
import type { FeedIncident, FeedMaterial, FeedPlan, FeedSegment, FeedShift } from './records/activity-feed';
import type { VersionChange } from './version-change';

const FEED = 'job-production-plan.show.activity-feed';
const POLL_INTERVAL = 180_000;

const VERSIONED_PARTS = [
  { subject: 'shift', type: 'job-schedule-shift', list: 'jobScheduleShifts', metaKey: 'job_schedule_shift' },
  {
    subject: 'segment',
    type: 'job-production-plan-segment',
    list: 'jobProductionPlanSegments',
    metaKey: 'job_production_plan_segment',
  },
  {
    subject: 'material',
    type: 'job-production-plan-material-type',
    list: 'jobProductionPlanMaterialTypes',
    metaKey: 'job-production-plan-material-type',
  },
] as const;

export type FeedView = 'comments_only' | 'all';

/** A change of the plan or of one of its parts. `subject` names the kind of the changed record: "plan", "shift". */
export type SubjectChange = VersionChange & {
  subject: string;
  /** Tells which shift, segment or material was changed. Empty for a change of the plan itself. */
  part?: FeedShift | FeedSegment | FeedMaterial;
};

export type FeedItem = { key: string; at: Maybe<Date> } & (
  | { kind: 'status'; change: RecordOf<'job-production-plan-status-change'> }
  | { kind: 'comment'; comment: RecordOf<'comment'> }
  | { kind: 'broadcast'; message: BroadcastMessage }
  | { kind: 'incident'; incident: FeedIncident }
  | { kind: 'version'; change: SubjectChange }
);

export interface ActivityFeedProps {
  plan: RecordOf<'job-production-plan'>;
  /** The user may see every edit of the plan and its parts. */
  canViewAll: boolean;
}

/** Loads a plan's history into the store, and reads it from there. So a comment shows as soon as the user has written it. */
export class ActivityFeedState extends ViewState<ActivityFeedProps> {
  @tracked accessor selectedView: FeedView = this.use(SessionUser).isShowingVersionChanges
    ? 'all'
    : 'comments_only';
  @tracked accessor versionChanges: readonly SubjectChange[] = [];
  @tracked accessor hasLoadingInitiated = false;

  private readonly comments = new IncrementalLoad(this);

  private readonly store = this.use(Store);

  override setUp(): void {
    const { plan } = this.props;
    this.watch(() => [this.selectedView, plan.status, plan.isOnHold, plan.updatedAt], this.fetchActivityFeed);
  }

  readonly fetchActivityFeed = (): void => {
    if (this.isShowingAll) this.fetchPartVersionChangesTask.start();
    this.fetchPlanTask.start();
    this.fetchCommentsTask.start();
    this.pollTask.start();
  };

  get feedPlan(): FeedPlan | undefined {
    return this.store.peek(`${FEED}.job-production-plan`, this.props.plan.id);
  }

  get errors(): readonly ErrorObject[] {
    const tasks = [this.fetchPlanTask, this.fetchCommentsTask];
    if (this.isShowingAll) tasks.push(this.fetchPartVersionChangesTask);

    return uniqBy(
      tasks.flatMap((load) => load.serverErrors),
      'detail',
    );
  }

  /** An empty feed is still loading until the comments have arrived, because they arrive last. */
  get isFirstLoading(): boolean {
    const isWhole = this.items.length > 0 || this.fetchCommentsTask.lastSuccessful !== undefined;

    return this.errors.length === 0 && !(this.hasLoadingInitiated && isWhole);
  }

  /** The entries of the feed, newest first. */
  get items(): FeedItem[] {
    const { plan } = this.props;
    const incidents = this.isShowingAll ? this.feedPlan?.incidents : this.feedPlan?.userCreatedIncidents;

    const items: FeedItem[] = [
      ...plan.jobProductionPlanStatusChanges
        .filter(({ status }) => status !== 'editing')
        .map((change) => ({ kind: 'status' as const, key: change.id, at: change.changedAt, change })),
      ...commentsOn(plan)
        .filter(({ isVisible }) => isVisible)
        .map((comment) => ({
          kind: 'comment' as const,
          key: comment.id,
          at: comment.createdAt,
          comment,
        })),
      ...this.broadcastMessages.map((message) => ({
        kind: 'broadcast' as const,
        key: message.id,
        at: message.createdAt,
        message,
      })),
      ...withoutAbandoned(incidents).map((incident) => ({
        kind: 'incident' as const,
        key: incident.id,
        at: incident.startAt ?? incident.createdAt,
        incident,
      })),
      ...(this.isShowingAll ? this.versionChanges : []).map((change) => ({
        kind: 'version' as const,
        key: String(change.id),
        at: change.at ? new Date(change.at) : null,
        change,
      })),
    ];

    return sortByDescending(items, ({ at }) => at?.getTime() ?? 0);
  }

  private get isShowingAll(): boolean {
    return this.props.canViewAll && this.selectedView === 'all';
  }

  /** The plan's messages. The loaded feed lacks a message that was just sent, so this adds those from the store. */
  private get broadcastMessages(): BroadcastMessage[] {
    const sent = this.store
      .peekAll('job-production-plan-broadcast-message')
      .filter(({ isNew, jobProductionPlanId }) => !isNew && jobProductionPlanId === this.props.plan.id);
    const messages: BroadcastMessage[] = [
      ...(this.feedPlan?.jobProductionPlanBroadcastMessages ?? []),
      ...sent,
    ];

    return uniqBy(messages, 'id').filter(({ isHidden }) => !isHidden);
  }

  private readonly fetchPlanTask = task(
    this,
    { policy: 'restartable', captureErrors: { prefix: 'plan' } },
    function* (): Flow {
      const feedPlan = yield* this.use(JobProductionPlanSummaryService).fetchActivityFeed(this.props.plan.id);

      this.hasLoadingInitiated = true;
      this.gather('plan', feedPlan.versionChanges);
    },
  );

  private readonly fetchCommentsTask = task(
    this,
    { policy: 'restartable', captureErrors: { prefix: 'comments' } },
    function* (): Flow {
      const { plan } = this.props;
      yield* this.comments.load(plan.id, (changes) => fetchCommentsOn(plan, { changes }));
    },
  );

  private readonly fetchPartVersionChangesTask = task(
    this,
    { policy: 'restartable', captureErrors: { prefix: 'parts' } },
    function* (): Flow {
      const held = VERSIONED_PARTS.map((part) => ({ ...part, ids: this.props.plan.idsOf(part.list) })).filter(
        ({ ids }) => ids.length > 0,
      );
      const responses = yield* all(
        held.map(({ type, ids, metaKey }) =>
          this.use(QueryAll).perform(`${FEED}.${type}`, {
            filter: { id: ids.join(',') },
            meta: { [metaKey]: 'version_changes' },
          }),
        ),
      );

      for (const [index, { subject }] of held.entries()) {
        for (const part of responses[index] ?? []) this.gather(subject, part.versionChanges, part);
      }
    },
  );

  private readonly pollTask = task(this, { policy: 'restartable' }, function* (): Flow {
    yield* poll(this, { every: POLL_INTERVAL, until: () => this.use(SessionUser).isAdmin }, function* () {
      yield* this.fetchPlanTask.perform();
      yield* this.fetchCommentsTask.perform();
    });
  });

  private gather(
    subject: string,
    changes: readonly VersionChange[] = [],
    part?: SubjectChange['part'],
  ): void {
    const arrived = changes.map((change) => ({ ...change, subject, part }));
    this.versionChanges = uniqBy([...this.versionChanges, ...arrived], 'id');
  }
}
