import { Route } from '@core/router/route';
import { queryParam, Screen } from '@core/router/screen';
import { task } from '@core/tasks/task';
import { Page } from '@platform/page/page';
import { UrlOpener } from '@session/navigation/url-opener';

class ShortLinkScreen extends Screen {
  /** True for a link in a text, which anybody may have written. `safeHref` sets it. */
  @queryParam() accessor isDraft = false;
}

export class ShortLinkRoute extends Route {
  override screen = this.screenState(ShortLinkScreen);

  private readonly followTask = task(
    this as ShortLinkRoute,
    { policy: 'restartable' },
    function* (slug: string) {
      const { isDraft } = this.screen;
      const { path, outside } = yield* this.use(UrlOpener).resolveShortLink(slug, { isDraft });

      if (outside) this.use(Page).leaveFor(outside);
      else if (path) this.router.visit(path, { replace: true });
      else this.replaceWith('now');
    },
  );

  // Does not wait for the look-up, so that a slow store cannot hold back the user's next move.
  override setup() {
    this.followTask.start(this.param('slug'));
  }
}
