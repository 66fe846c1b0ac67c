import { useService } from '@core/services/use-service';
import { NetworkStatus } from '@platform/network/network-status';
import { observer } from 'mobx-react-lite';

export const OfflineHint = observer(function OfflineHint() {
  return useService(NetworkStatus).isOffline && <p className="mt-1">You appear to be offline.</p>;
});
