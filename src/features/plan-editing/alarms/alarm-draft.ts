import { isSameValue } from '@core/reactive/is-same-value';
import { tracked } from '@core/reactive/tracked';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { validations } from '@core/validation/validations';
import { saveValidValues, saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { compact } from '@lib/values/presence';
import { SessionUser } from '@session/user/session-user';
import { draftOf } from '@ui/forms/draft';
import type { Alarm } from './alarms-state';

const FIELDS = ['tons', 'baseMaterialTypeFullyQualifiedName', 'maxLatencyMinutes', 'note'] as const;

/** The values of the alarm form. The alarm itself does not change until the save. */
export class AlarmDraft extends draftOf('job-production-plan-alarm', FIELDS, {
  from: ({ alarm }: PlanEditorProps & { alarm?: Alarm }) => alarm,
}) {
  /** The alarm that the first try created. If a subscriber was refused, the second try goes on with this alarm. */
  private alarm = this.props.alarm;

  @tracked accessor subscriberIds: readonly string[] = compact(
    this.alarm?.jobProductionPlanAlarmSubscribers.map(({ subscriberId }) => subscriberId) ?? [
      this.use(SessionUser).userId,
    ],
  );

  readonly isNew = !this.alarm;

  /** The subscribers that this form knows. The save leaves all others alone, because a colleague has added them. */
  private knownIds = this.alarm ? this.subscriberIds : [];

  readonly validations = validations(this, () => ({
    tons: [validates.presence(), validates.number({ gt: 0 })],
    maxLatencyMinutes: validates.number({ gte: 0, allowBlank: true }),
  }));

  /** Takes a suggested number of tons. The alarm then counts all materials. */
  readonly setMark = (tons: number): void => {
    this.tons = tons;
    this.baseMaterialTypeFullyQualifiedName = null;
  };

  *save(): Flow {
    const alarm =
      this.alarm ??
      this.use(Store).create('job-production-plan-alarm', { jobProductionPlan: this.props.plan });

    this.alarm = yield* saveValidValues(alarm, this.changesTo(alarm));
    yield* this.saveSubscribers(this.alarm);
  }

  private *saveSubscribers(alarm: Alarm): Flow {
    if (isSameValue(this.knownIds, this.subscriberIds)) return;
    const links = yield* alarm.reloadRelationship('jobProductionPlanAlarmSubscribers', {
      include: 'subscriber',
    });

    for (const subscriberId of this.subscriberIds) {
      if (links.some((link) => link.subscriberId === subscriberId)) continue;

      const link = this.use(Store).create('job-production-plan-alarm-subscriber', {
        jobProductionPlanAlarm: alarm,
      });
      yield* saveValues(link, { subscriberId });
      this.knownIds = [...this.knownIds, subscriberId];
    }

    const droppedIds = this.knownIds.filter((id) => !this.subscriberIds.includes(id));
    for (const link of links.filter(({ subscriberId }) => droppedIds.includes(subscriberId ?? ''))) {
      yield* link.destroyRecord();
    }
  }
}
