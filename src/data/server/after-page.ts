import type { Owner } from '@core/services/owner';
import type { Flow } from '@core/tasks/run';
import { waitUntil } from '@core/tasks/waits';
import { Clock } from '@platform/clock/clock';
import { Server } from './server';

/** A page may work on one response for a moment before it asks for the next. */
const REST_MS = 1000;

/** Holds back what the frame asks for of its own accord: at first for a while, and then until the page has all that it asked for. */
export function* afterPage(owner: Pick<Owner, 'use'>, milliseconds: number): Flow {
  const [clock, server] = [owner.use(Clock), owner.use(Server)];
  yield* clock.afterPage(milliseconds);

  while (server.isReading) {
    yield* waitUntil(() => !server.isReading);
    yield* clock.afterPage(REST_MS);
  }
}
