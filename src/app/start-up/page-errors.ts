import { Router } from '@core/router/router';
import { Service } from '@core/services/service';
import { RequestTracker } from '@data/server/request-tracker';
import { uniqBy } from '@lib/lists/uniq';
import { SessionUser } from '@session/user/session-user';

/** Collects the time-outs and the server's other failures, until the user opens the next page or changes a filter. */
export class PageErrors extends Service {
  start(): void {
    const user = this.use(SessionUser);

    this.onDestroy(
      this.use(RequestTracker).outages.add(({ errors }) => {
        user.currentPageErrors = uniqBy([...user.currentPageErrors, ...errors], 'detail');
      }),
    );
    this.onDestroy(
      this.use(Router).onDidTransition(() => {
        if (user.currentPageErrors.length > 0) user.currentPageErrors = [];
      }),
    );
  }
}
