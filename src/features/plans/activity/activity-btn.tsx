import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { Dialog } from '@ui/overlays/dialog';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ActivityFeed } from './activity-feed';

/** Opens a plan's feed in a drawer, on a screen that has no room for it. */
export const ActivityBtn = observer(function ActivityBtn({
  plan,
}: {
  plan: RecordOf<'job-production-plan'>;
}) {
  const { isManagerOfCustomer } = useService(SessionUser);
  const [isOpen, setOpen] = useState(false);

  return (
    <>
      <Btn icon="comment" onClick={() => setOpen(true)}>
        Activity
      </Btn>
      {isOpen && (
        <Dialog title={plan.formattedJobName} size="sm" placement="side" onClose={() => setOpen(false)}>
          <ActivityFeed plan={plan} canViewAll={isManagerOfCustomer} />
        </Dialog>
      )}
    </>
  );
});
