import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { LinkedRecords } from '@features/record-controls/linked-records/linked-records';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { sortBy } from '@lib/lists/sort-by';
import { compact } from '@lib/values/presence';
import { observer } from 'mobx-react-lite';

const INSPECTOR = 'job-production-plan-inspector';

export const Inspectors = observer(function Inspectors({ plan }: PlanEditorProps) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const members = useComputedTask(plan.developerId, function* (organization) {
    if (!organization) return [];

    const memberships = yield* queryAll.perform('developer-membership', {
      filter: { organization },
      include: 'organization,user',
    });
    return sortBy(compact(memberships.map(({ user }) => user)), 'name');
  });

  const addInspectorTask = useTask(function* (userId: string) {
    yield* saveValues(store.create(INSPECTOR), { jobProductionPlanId: plan.id, userId });
  });

  return (
    <LinkedRecords
      title="Inspectors"
      subtitle="The developer's people who inspect this plan."
      icon="user"
      type={INSPECTOR}
      query={{ filter: { 'job-production-plan-id': plan.id }, include: 'user' }}
      holds={({ jobProductionPlanId }) => jobProductionPlanId === plan.id}
      nameOf={({ user }) => user?.name}
      failureMessage="There was a problem removing the inspector"
    >
      {(inspectors) =>
        plan.developerId ? (
          <RecordPicker
            label="Add an inspector"
            blankLabel="Add an inspector"
            isLabelHidden
            model="user"
            from={members.current}
            loadsWhenOpened
            labelOf="name"
            only={(user) => inspectors.every(({ userId }) => userId !== user.id)}
            value={null}
            onChange={addInspectorTask.start}
          />
        ) : (
          <p className="text-ink-muted">Choose a developer to add inspectors.</p>
        )
      }
    </LinkedRecords>
  );
});
