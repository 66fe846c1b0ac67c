import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import type { Transition } from '@core/router/transition';
import { task } from '@core/tasks/task';
import { fromPromise } from '@core/tasks/waits';
import { resourcePath, Server } from '@data/server/server';
import { FlashMessages } from '@platform/flash/flash-messages';
import { JUMP_TARGETS } from '../jump-targets';

class JumpToScreen extends Screen {
  @queryParam({ as: 'routeName', refreshModel: true }) accessor targetName = '';
  @queryParam({ refreshModel: true }) accessor id = '';
}

/** Opens `#/jump-to?routeName=…&id=…`, the link of a sender who knows a record but not its organizations. */
export class JumpToRoute extends Route {
  override screen = this.screenState(JumpToScreen);

  private readonly jumpTask = task(this, { policy: 'restartable' }, function* (transition: Transition) {
    const { targetName, id } = this.screen;
    const target = JUMP_TARGETS.find((candidate) => candidate.routeName === targetName);
    if (!target) return;

    try {
      const request = { path: resourcePath(target.collection, id), query: { include: target.include } };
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
  });

  override beforeModel(transition: Transition) {
    return this.jumpTask.perform(transition);
  }
}
