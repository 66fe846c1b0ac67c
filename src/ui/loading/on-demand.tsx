import { ServerError } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import { ErrorBoundary } from '@core/views/error-boundary';
import { NetworkStatus } from '@platform/network/network-status';
import { observer } from 'mobx-react-lite';
import { type ComponentType, lazy, type ReactNode, Suspense } from 'react';
import { EmptyState } from '../states/empty-state';
import { LoadingRows } from './loading-rows';

const UNREACHABLE =
  'This part could not be fetched. Check your connection, and try again. If that does not help, reload the page.';

/**
 * A piece whose code is fetched when it is first shown, so that the page opens quickly on a weak signal. Without a signal
 * it says so in its own place, and the rest of the page stays as it is.
 */
export function onDemand<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  fallback: ReactNode = <LoadingRows shape="details" count={2} />,
) {
  let isFetched = false;
  let Piece = fetching();

  // React keeps a failure for good, so the next try needs a new one.
  function fetching() {
    return lazy(async () => {
      try {
        const piece = await load();
        isFetched = true;

        return { default: piece };
      } catch {
        Piece = fetching();
        throw new ServerError([{ detail: UNREACHABLE }]);
      }
    });
  }

  const Latest = observer(function Latest(props: Props) {
    const network = useService(NetworkStatus);

    // A browser may keep the failure of an import until the page is reloaded. So none is begun without a connection.
    if (!isFetched && network.isOffline)
      return (
        <EmptyState
          isCompact
          title="Needs a connection"
          description="This opens once you are connected again."
        />
      );

    return (
      <Suspense fallback={fallback}>
        <Piece {...props} />
      </Suspense>
    );
  });

  return function OnDemand(props: Props) {
    return (
      <ErrorBoundary>
        <Latest {...props} />
      </ErrorBoundary>
    );
  };
}
