import { useService } from '@core/services/use-service';
import { ErrorBoundary, Failure } from '@core/views/error-boundary';
import { observer } from 'mobx-react-lite';
import { use, type ReactNode } from 'react';
import { idsKey } from './destination';
import { RouteContext } from './route-context';
import { Router } from './router';

/** Shows the active child of the surrounding route. Outside every route, it shows the whole screen. */
export const Outlet: () => ReactNode = observer(function RouteOutlet() {
  const router = useService(Router);
  const depth = use(RouteContext)?.node.chain.length ?? 0;

  const slot = router.activeSlots[depth];
  const failure = slot ? slot.route?.failure : router.failure?.error;
  if (failure !== undefined) return <Failure error={failure} retry={() => router.refresh()} />;
  if (!slot) return null;

  const View = slot.View ?? Outlet;

  // Another record gets a new view. Otherwise, text typed for the last record would stay in the fields.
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
