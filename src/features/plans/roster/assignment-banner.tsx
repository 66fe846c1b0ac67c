import { useService } from '@core/services/use-service';
import { isPolling } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import { Store } from '@data/store/store';
import type { PlanProps } from '@features/plans/frame/plan';
import { joinPresent } from '@lib/text/join';
import { OPEN_STATUSES } from '@records/plans/status/plan-statuses';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { AssignmentConfirmations } from './assignment-confirmations';
import { assignmentOf, loadReadOnlyCrew } from './read-only-crew';

/**
 * Loads the plan's crew. When the user is on it, notes that they have seen the assignment. While the work still has to be done,
 * asks them to confirm it.
 */
export const AssignmentBanner = observer(function AssignmentBanner({ plan }: PlanProps) {
  const store = useService(Store);

  const { userId } = useService(SessionUser);
  const { createConfirmationTask, toggleExplicitConfirmationTask } = useService(AssignmentConfirmations);

  const seen = useComputedTask(plan.id, function* (id) {
    yield* loadReadOnlyCrew(store, id);

    const own = assignmentOf(store, id, userId);
    // A page that refreshes by itself does not mean that somebody looks at it.
    if (own && !isPolling()) createConfirmationTask.start(own, false);
    return true;
  });
  // The crew may be asked to come earlier while the page is open.
  useRefreshWhileShown(seen, { every: 5 * 60_000 });

  const requirement = assignmentOf(store, plan.id, userId);
  const confirmation = requirement?.crewAssignmentConfirmation;

  if (!seen.value) return <FailedPart heading="The crew could not be loaded" from={seen} />;
  if (!OPEN_STATUSES.has(plan.status)) return null;
  if (!requirement?.assignmentConfirmationUuid || (confirmation?.isExplicit && !confirmation.isSaving))
    return null;

  return (
    <AlertBox
      tone="blue"
      icon="crew"
      title="You are on this crew"
      actions={
        <Btn
          variant="primary"
          icon="check"
          isPending={createConfirmationTask.isRunning || toggleExplicitConfirmationTask.isRunning}
          onClick={() => toggleExplicitConfirmationTask.start(requirement)}
        >
          Confirm Assignment
        </Btn>
      }
    >
      {joinPresent([requirement.classificationName, requirement.timingEffective, requirement.note], ' · ')}
    </AlertBox>
  );
});
