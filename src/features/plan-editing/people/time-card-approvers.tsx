import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plan-editing/editor/plan-editor';
import { LinkedRecords } from '@features/record-controls/linked-records/linked-records';
import { sortBy } from '@lib/lists/sort-by';
import { observer } from 'mobx-react-lite';
import { TeamMemberSelect } from './team-member-select';

const APPROVER = 'job-production-plan-time-card-approver';

/** Members of the customer who approve this plan's time cards without managing the customer. */
export const TimeCardApprovers = observer(function TimeCardApprovers({ plan }: PlanEditorProps) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const loading = useComputedTask(plan.id, function* (id) {
    return yield* queryAll.perform(APPROVER, { filter: { 'job-production-plan': id }, include: 'user' });
  });
  const approvers = sortBy(
    store.peekAll(APPROVER).filter((each) => each.jobProductionPlanId === plan.id && !each.isDeleted),
    (each) => each.user?.name,
  );

  const addTask = useTask(function* (userId: string | null) {
    if (!userId || approvers.some((each) => each.userId === userId)) return;

    yield* trySave(store.create(APPROVER, { jobProductionPlan: plan, userId }));
  });

  return (
    <LinkedRecords
      title="Time Card Approvers"
      subtitle="They approve this plan's time cards, besides the customer's managers."
      icon="user"
      from={loading}
      links={approvers}
      nameOf={({ user }) => user?.name}
      failureMessage="There was a problem removing the approver"
    >
      <TeamMemberSelect
        label="Add an approver"
        blankLabel="Add an approver"
        isLabelHidden
        customerId={plan.customerId}
        value={null}
        onChange={addTask.start}
      />
    </LinkedRecords>
  );
});
