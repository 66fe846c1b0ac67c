import { Route } from '@core/router/route';
import { task } from '@core/tasks/task';
import { Page } from '@platform/page/page';
import { UrlOpener } from '@session/navigation/url-opener';

export class ShortLinkRoute extends Route {
  private readonly followTask = task(this, { policy: 'restartable' }, function* (slug: string) {
    const { path, outside } = yield* this.use(UrlOpener).resolveShortLink(slug);

    if (outside) this.use(Page).leaveFor(outside);
    else if (path) this.router.visit(path, { replace: true });
    else this.replaceWith('now');
  });

  // Not waited for: a slow store must not hold back the user's next move, which cancels the look-up.
  override setup() {
    this.followTask.start(this.param('slug'));
  }
}
