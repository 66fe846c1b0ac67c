import { Load } from '@core/tasks/load';
import type { Work } from '@core/tasks/run';
import { untracked } from 'mobx';
import { orIfRefused } from './or-if-refused';

/**
 * Fetches a value because a view has read it and it was missing. The request goes out after the render.
 *
 * After an outage the user is told, and the next view that reads the value tries again. After a refusal the value stays
 * blank, because this user may not see it.
 */
export class OnDemandLoad extends Load<unknown> {
  constructor(owner: object, request: () => Work<unknown>) {
    super(owner, () => orIfRefused(request(), undefined));
  }

  /** Call at each read of the missing value. */
  want(): void {
    const state = untracked(() => this.task.last?.state);
    if (state === 'succeeded') return;

    if (!state || (state === 'failed' && !this.gapWatch.value.arePresent)) this.retry();
    this.gapWatch.value.join();
  }

  readonly retry = (): void => this.startSoon(() => this.startRun());
}
