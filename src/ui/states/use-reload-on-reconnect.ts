import { NO_RESPONSE } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { Loadable } from '@core/tasks/loadable';
import { NetworkStatus } from '@platform/network/network-status';
import { useEffect, useEffectEvent } from 'react';

/** Loads again after a lost connection is back, if the last load failed because of it. Call it in an observer. */
export function useReloadOnReconnect({ errors, retry }: Pick<Loadable<unknown>, 'errors' | 'retry'>): void {
  const network = useService(NetworkStatus);
  const isWaiting = errors.some(({ status }) => status === NO_RESPONSE) && network.isOffline;
  const reload = useEffectEvent(() => retry());

  useEffect(
    () => (isWaiting ? network.runOnNetworkReconnect(() => reload()) : undefined),
    [isWaiting, network],
  );
}
