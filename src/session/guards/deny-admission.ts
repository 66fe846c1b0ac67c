import type { NavigationOptions } from '@core/router/link-target';
import type { RouteMember } from '@core/router/route-member';
import type { RouteName } from '@core/router/route-name';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { FlashMessages } from '@platform/flash/flash-messages';

export const DEFAULT_MESSAGE = 'You do not have permission to view that screen.';

export interface Denial extends NavigationOptions {
  fallbackRoute?: RouteName;
  message?: string;
}

/** Warns the user and sends them elsewhere, so that Back skips the refused screen. */
export function denyAdmission(route: Pick<RouteMember, 'use' | 'replaceWith'>, denial: Denial = {}): void {
  const { fallbackRoute = 'browse', message = DEFAULT_MESSAGE, ...target } = denial;
  const flashMessages = route.use(FlashMessages);

  // A section and its page may both refuse the user. The message shows once.
  if (!flashMessages.queue.some((flash) => flash.message === message)) flashMessages.warning(message);
  route.replaceWith(fallbackRoute, target);
}

/**
 * Sends the user away from a route that they may not see. Call it in a task of that route. It never returns, because leaving the
 * route cancels the task.
 */
export function* turnAway(route: RouteMember, denial?: Denial): Flow {
  // If the user has already left for another page, this waits, and no message about the refusal shows.
  yield* waitUntil(() => route.isWanted);

  denyAdmission(route, denial);
  yield* waitUntil(() => false);
}
