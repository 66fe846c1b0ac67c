import type { NavigationOptions } from '@core/router/link-target';
import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import type { FlashOptions } from '@platform/flash/flash';
import { FlashMessages } from '@platform/flash/flash-messages';

interface Options extends NavigationOptions {
  notice?: FlashOptions;
}

/**
 * Sends the user on to another screen. Call it in the load of a screen that always gives way to another. It never returns, so
 * this screen shows nothing false meanwhile, and the user cannot type into it.
 */
export function* leadOn(
  route: RouteMember,
  to: RouteName,
  { notice, ...options }: Options = {},
): Flow<never> {
  // If the user is already leaving, or is being refused, do nothing.
  yield* waitUntil(() => route.isWanted);
  if (notice) route.use(FlashMessages).add(notice);
  route.replaceWith(to, options);

  for (;;) yield* waitUntil(() => false);
}
