import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import { wireTypeOf } from '@core/store/names';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { resourcePath, Server } from '@data/server/server';
import { FlashMessages } from '@platform/flash/flash-messages';
import { surelyOpens } from '@session/guards/surely-opens';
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
        let { to, params } = yield* this.find(target, id);
        if (target.elsewhere && !(yield* surelyOpens(this, { to, params }))) {
          const other = yield* this.find(target.elsewhere, id);
          // A trucker that the customer hired itself may have no shift on the customer's side.
          if (Object.values(other.params ?? {}).every(Boolean)) ({ to, params } = other);
        }

        // The user may have opened another page since.
        if (this.router.pending === transition) this.replaceWith(to, { params });
      } catch {
        this.use(FlashMessages).error('There was a problem transitioning to that route.');
        transition.abort();
      }
    },
  );

  override beforeModel(transition: Transition) {
    return this.jumpTask.perform(transition);
  }

  private *find({ routeName, type, include, paramsOf }: JumpTarget, id: string) {
    const request = { path: resourcePath(wireTypeOf(type), id), query: { include } };
    const { data, included } = yield* fromPromise((signal) =>
      this.use(Server).document({ ...request, signal }),
    );
    if (!data || Array.isArray(data)) throw new Error('The response holds no single record');

    return { to: routeName, params: paramsOf({ data, included }) };
  }
}
