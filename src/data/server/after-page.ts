import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { Server } from './server';

/** After a response, a page may need a moment before it sends its next request. */
const REST_MS = 1000;

/**
 * Lets the page load before the rest of the window, such as badges in the menu. Waits for the given time, and then until the page
 * has sent no request for a second.
 */
export function* afterPage(owner: Pick<Owner, 'use'>, milliseconds: number): Flow {
  const [clock, server] = [owner.use(Clock), owner.use(Server)];
  yield* clock.afterPage(milliseconds);

  while (server.isReading) {
    yield* waitUntil(() => !server.isReading);
    yield* clock.afterPage(REST_MS);
  }
}
