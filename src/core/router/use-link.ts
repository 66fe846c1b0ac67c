import { useService } from '@core/services/use-service';
import { use } from 'react';
import { Admission } from './admission';
import type { LinkTarget } from './link-target';
import { RouteContext } from './route-context';
import { Router } from './router';

export interface ResolvedLink {
  href: string;
  /** Whether the target or a route beneath it is showing, with the same ids and with the query values that the link sets. */
  isCurrent: boolean;
  follow: () => void;
}

/**
 * For an `observer` that draws a link. Null if the route has no screen, an id is missing, or the user may not open the screen.
 */
export function useLink(target: LinkTarget | undefined): ResolvedLink | null {
  const router = useService(Router);
  const admission = useService(Admission);
  const base = use(RouteContext)?.node;

  const destination = target && router.resolve(target, base);
  if (!destination?.node.hasScreen || !admission.admits(destination)) return null;

  const { current } = router;
  const isCurrent =
    (!target?.to || router.isActive(target.to, base)) &&
    destination.node.paramNames.every((name) => destination.params[name] === current?.params[name]) &&
    Object.keys(target?.query ?? {}).every((key) => destination.query[key] === current?.query[key]);

  const { address } = destination;
  return { href: `#${address}`, isCurrent, follow: () => router.visit(address, target) };
}
