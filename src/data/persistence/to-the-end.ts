import type { Owner } from '@core/services/owner';
import { type Flow, type Run, unlinked } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { Store } from '../store/store';

/** For work of several steps that must not end half-way: it goes on when its caller is cancelled, as by leaving the page. */
export function toTheEnd<O extends Pick<Owner, 'use'>, T>(owner: O, work: (this: O) => Flow<T>): Run<T> {
  return unlinked(() => spawn(owner.use(Store), () => work.call(owner)));
}
