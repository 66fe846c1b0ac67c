import { useService } from '@core/services/use-service';
import { ErrorBoundary, Failure } from '@core/views/error-boundary';
import { observer } from 'mobx-react-lite';
import { use, type ReactNode } from 'react';
import { idsKey } from './destination';
import { RouteContext } from './route-context';
import { Router } from './router';

/** The active child of the route around it; outside every route, the whole screen. */
export const Outlet: () => ReactNode = observer(function RouteOutlet() {
  const router = useService(Router);
  const depth = use(RouteContext)?.node.chain.length ?? 0;

  const slot = router.activeSlots[depth];
  const failure = slot ? slot.route?.failure : router.failure?.error;
  if (failure !== undefined) return <Failure error={failure} retry={() => router.refresh()} />;
  if (!slot) return null;

  const View = slot.View ?? Outlet;

  // Another record gets a fresh view, so nothing typed or opened for the last one is left over.
  return (
    <RouteContext
      key={`${slot.node.name}${idsKey(slot.node, router.current?.params ?? {})}`}
      value={slot.route}
    >
      <ErrorBoundary resetKey={router.current?.address}>
        <View />
      </ErrorBoundary>
    </RouteContext>
  );
});
