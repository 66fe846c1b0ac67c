import { tracked } from '@core/reactive/tracked';
import type { RecordOf } from '@core/store/record-types';
import { computedTask } from '@core/tasks/computed-task';
import type { Flow, Run } from '@core/tasks/run';
import { task } from '@core/tasks/task';
import { ViewState } from '@core/views/view-state';
import { QueryAll } from '@data/loading/query-all';
import { tryDelete } from '@data/persistence/try-save';
import { poll } from '@data/polling/poll';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { sortBy } from '@lib/lists/sort-by';
import { Confirm } from '@ui/overlays/confirm';

export type Alarm = RecordOf<'job-production-plan-alarm'>;

const POLL_MS = 600_000;

export class AlarmsState extends ViewState<PlanEditorProps> {
  /** The open form. Without an `alarm`, it makes a new one. */
  @tracked accessor editing: { alarm?: Alarm } | null = null;

  readonly loading = computedTask(
    this,
    () => this.props.plan.id,
    function* (): Flow<Alarm[]> {
      return yield* this.fetchAlarms();
    },
  );

  private readonly pollFetchAlarmsTask = task(this, { captureErrors: true }, function* (): Flow {
    yield* poll(this, { every: POLL_MS }, () => this.fetchAlarms());
  });

  readonly deleteTask = task(this, function* (alarm: Alarm): Flow {
    const question = { title: 'Delete this alarm?', confirmLabel: 'Delete Alarm', isDestructive: true };
    if (!(yield* this.use(Confirm).ask(question))) return;

    yield* tryDelete(alarm, { failureMessage: 'Problem deleting alarm.' });
  });

  override setUp(): void {
    this.pollFetchAlarmsTask.start();
  }

  get alarms(): Alarm[] {
    const { plan } = this.props;

    return sortBy(
      plan
        .use(Store)
        .peekAll('job-production-plan-alarm')
        .filter((alarm) => alarm.jobProductionPlanId === plan.id && !alarm.isNew && !alarm.isDeleted),
      'tons',
    );
  }

  readonly edit = (editing: AlarmsState['editing']): void => {
    this.editing = editing;
  };

  private fetchAlarms(): Run<Alarm[]> {
    return this.use(QueryAll).perform('job-production-plan-alarm', {
      filter: { 'job-production-plan': this.props.plan.id },
      include: 'job-production-plan-alarm-subscribers,job-production-plan-alarm-subscribers.subscriber',
    });
  }
}
