import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import { wireTypeOf } from '@core/store/names';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { resourcePath, Server } from '@data/server/server';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { JumpTarget } from '../jump-targets';

/** Leads on to a record's screen, for a sender who knows the record but not its organizations. */
export abstract class JumpRoute extends Route {
  protected abstract get destination(): { target: JumpTarget | undefined; id: string };

  private readonly jumpTask = task(
    this as JumpRoute,
    { policy: 'restartable' },
    function* (transition: Transition) {
      const { target, id } = this.destination;
      if (!target) return;

      try {
        const request = {
          path: resourcePath(wireTypeOf(target.type), id),
          query: { include: target.include },
        };
        const { data, included } = yield* fromPromise((signal) =>
          this.use(Server).document({ ...request, signal }),
        );
        if (!data || Array.isArray(data)) throw new Error('The answer holds no single record');

        // The user may have set off elsewhere meanwhile.
        if (this.router.pending === transition)
          this.replaceWith(target.routeName, { params: target.paramsOf({ data, included }) });
      } catch {
        this.use(FlashMessages).error('There was a problem transitioning to that route.');
        transition.abort();
      }
    },
  );

  override beforeModel(transition: Transition) {
    return this.jumpTask.perform(transition);
  }
}
