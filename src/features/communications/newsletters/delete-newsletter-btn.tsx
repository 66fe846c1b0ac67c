import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { useApp, useService } from '@core/services/use-service';
import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { Newsletter } from '@records/content/newsletter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { ADMIN, BRANCH, CUSTOMER, TRUCKER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ServerErrors } from '@ui/errors/server-errors';
import { observer } from 'mobx-react-lite';

const TIME_TO_CONFIRM = 3000;

/** Deletes on the second tap, if that comes soon. */
export const DeleteNewsletterBtn = observer(function DeleteNewsletterBtn({
  newsletter,
}: {
  newsletter: Newsletter;
}) {
  const app = useApp();
  const router = useService(Router);

  const confirmTask = useTask({ policy: 'restartable' }, function* () {
    yield* sleep(TIME_TO_CONFIRM);
  });

  const destroyTask = useTask({ policy: 'drop', captureErrors: true }, function* () {
    yield* newsletter.destroyRecord();
    confirmTask.cancelAll();
    app.use(FlashMessages).success('Newsletter deleted');
    router.replaceWith(listFor(app), { query: { isPublished: 'false' } });
  });

  // After a refusal, the next tap tries again.
  const isConfirming = confirmTask.isRunning || destroyTask.serverErrors.length > 0;

  return (
    <>
      <Btn
        variant={isConfirming ? 'danger' : 'ghost'}
        icon="trash-alt"
        isDisabled={destroyTask.isRunning}
        onClick={() => (isConfirming ? destroyTask : confirmTask).start()}
      >
        {destroyTask.isRunning ? 'Deleting...' : isConfirming ? 'Tap To Confirm Delete' : 'Delete'}
      </Btn>
      <ServerErrors
        heading="Error Deleting Newsletter. Please try again."
        errors={destroyTask.serverErrors}
      />
    </>
  );
});

/** Returns the list to go to after deleting. A trucker's own people may not see the branch's list. */
function listFor(app: App) {
  const { customerId, branchId, truckerId } = app.use(NavHierarchy);
  const { isMemberOfBranch } = app.use(SessionUser);

  if (customerId) return `${CUSTOMER}.newsletters` as const;
  if (truckerId && !isMemberOfBranch) return `${TRUCKER}.newsletters` as const;

  return branchId ? (`${BRANCH}.newsletters` as const) : (`${ADMIN}.newsletters` as const);
}
