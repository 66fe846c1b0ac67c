import { Router } from '@core/router/router';
import { useService } from '@core/services/use-service';
import { Attention } from '@features/communications/notifications/attention';
import { onDemand } from '@ui/loading/on-demand';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';

const NotificationsPanel = onDemand(
  async () => (await import('@features/communications/notifications/notifications-panel')).NotificationsPanel,
  null,
);

const DriverWatch = onDemand(
  async () => (await import('@features/communications/driver-messages/driver-watch')).DriverWatch,
  null,
);

/**
 * The bell with the number of things that wait for the user, and the panel that lists them. To open the panel from elsewhere, set
 * `Attention.isOpen`.
 */
export const Notifications = observer(function Notifications() {
  const attention = useService(Attention);
  const router = useService(Router);

  useEffect(() => {
    attention.followTask.start();
    return () => attention.followTask.cancelAll();
  }, [attention]);

  useEffect(() => router.onDidTransition(() => void (attention.isOpen = false)), [router, attention]);

  return (
    <>
      {attention.watchesDrivers && <DriverWatch />}
      {attention.isOpen && <NotificationsPanel />}
    </>
  );
});
