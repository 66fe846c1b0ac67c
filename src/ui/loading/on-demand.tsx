import { noResponse } from '@core/errors/server-error';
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
 * Returns a component whose code loads when it first shows, so that the page opens quickly on a weak signal. Without a
 * connection, it says so in its own place, and the rest of the page still works.
 */
export function onDemand<Props extends object>(
  load: () => Promise<ComponentType<Props>>,
  fallback: ReactNode = <LoadingRows shape="details" count={2} />,
) {
  let isFetched = false;
  let Piece = fetching();

  // React never tries a failed import again, so each try needs a new component.
  function fetching() {
    return lazy(async () => {
      try {
        const piece = await load();
        isFetched = true;

        return { default: piece };
      } catch {
        Piece = fetching();
        throw noResponse(UNREACHABLE);
      }
    });
  }

  const Latest = observer(function Latest(props: Props) {
    const network = useService(NetworkStatus);

    // A browser may remember that an import has failed until the page is reloaded. So do not try without a connection.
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
