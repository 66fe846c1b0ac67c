import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import type { PlanEditorProps } from '@features/plans/editor/plan-editor';
import { LinkedRecords } from '@features/record-controls/linked-records/linked-records';
import { observer } from 'mobx-react-lite';
import { TeamMemberSelect } from './team-member-select';

const APPROVER = 'job-production-plan-time-card-approver';

/** Lets members of the customer approve this plan's time cards, although they do not manage the customer. */
export const TimeCardApprovers = observer(function TimeCardApprovers({ plan }: PlanEditorProps) {
  const store = useService(Store);

  const addTask = useTask(function* (userId: string) {
    yield* trySave(store.create(APPROVER, { jobProductionPlan: plan, userId }));
  });

  return (
    <LinkedRecords
      title="Time card approvers"
      subtitle="They approve this plan's time cards, besides the customer's managers."
      icon="user"
      type={APPROVER}
      query={{ filter: { 'job-production-plan': plan.id }, include: 'user' }}
      holds={({ jobProductionPlanId }) => jobProductionPlanId === plan.id}
      nameOf={({ user }) => user?.name}
      failureMessage="There was a problem removing the approver"
    >
      {(approvers) => (
        <TeamMemberSelect
          label="Add an approver"
          blankLabel="Add an approver"
          isLabelHidden
          customerId={plan.customerId}
          value={null}
          onChange={(id) => {
            if (id && approvers.every(({ userId }) => userId !== id)) addTask.start(id);
          }}
        />
      )}
    </LinkedRecords>
  );
});
