import { useService } from '@core/services/use-service';
import { NetworkStatus } from '@platform/network/network-status';
import { Icon } from '@ui/icons/icon';
import { AnimateIn } from '@ui/motion/animate-in';
import { observer } from 'mobx-react-lite';
import { useLayoutEffect } from 'react';

/** Stays in view under the title bar, or at the very top without one. */
export const NetworkUnavailableNotifier = observer(function NetworkUnavailableNotifier() {
  const { isOffline } = useService(NetworkStatus);

  useLayoutEffect(() => {
    document.documentElement.toggleAttribute('data-offline', isOffline);
  }, [isOffline]);

  return (
    <AnimateIn isShowing={isOffline} className="sticky top-(--own-title-bar-height,0px) z-20 print:hidden">
      <div
        role="alert"
        data-tone="yellow"
        className="flex h-(--offline-height) items-center justify-center gap-3 bg-tone px-4 text-sm text-on-tone"
      >
        <Icon name="wifi-off" size="lg" />
        <p>
          <strong className="block font-semibold">You are offline</strong>
          Please check your internet connection.
        </p>
      </div>
    </AnimateIn>
  );
});
