import { Load } from '@core/tasks/load';
import type { Work } from '@core/tasks/run';
import { untracked } from 'mobx';
import { orIfRefused } from './or-if-refused';

/**
 * A request that nobody made in so many words: a view read something that was missing. It goes out after the render.
 * An outage is told to the user while such a view is showing, and a later view asks again. A refusal means that
 * there is nothing for this user to see.
 */
export class OnDemandLoad extends Load<unknown> {
  constructor(owner: object, request: () => Work<unknown>) {
    super(owner, () => orIfRefused(request(), undefined));
  }

  /** Called by every read of what is missing. */
  want(): void {
    const state = untracked(() => this.task.last?.state);
    if (state === 'succeeded') return;

    if (!state || (state === 'failed' && !this.gapWatch.value.arePresent)) this.retry();
    this.gapWatch.value.join();
  }

  readonly retry = (): void => this.startSoon(() => this.startRun());
}
