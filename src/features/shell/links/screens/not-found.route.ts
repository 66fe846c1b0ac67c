import { Route } from '@core/router/route';
import { ErrorReports } from '@platform/error-reports/error-reports';

const ENCODED_HASH = '%23';

export class NotFoundRoute extends Route {
  // Some mail and message apps encode the "#" of a link, and everything after it.
  override beforeModel() {
    const path = this.param('path');
    if (!path.startsWith(ENCODED_HASH)) return;

    try {
      this.router.visit(decodeURIComponent(path.slice(ENCODED_HASH.length)), { replace: true });
    } catch {
      // The address cannot be decoded, so there is no such page.
    }
  }

  override setup() {
    const path = this.param('path');
    if (path) this.use(ErrorReports).error(`route not found. attemptedURL: ${path}`);
  }
}
