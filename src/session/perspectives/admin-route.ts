import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import { type Denial, denyAdmission } from '../guards/deny-admission';
import { defaultAllowedAdminOnly } from '../guards/guards';
import { SessionUser } from '../user/session-user';

/** The route around all screens for administrators. */
export class AdminRoute extends Route {
  override beforeModel({ to }: Transition): void {
    if (!this.use(SessionUser).resolve(defaultAllowedAdminOnly)) denyAdmission(this, publicCounterpartOf(to));
  }
}

/** Returns the address at which everybody can read the release notes, because administrators share links to their own page. */
function publicCounterpartOf({ name, params }: Transition['to']): Denial {
  const page = name.replace(/\.index$/, '');

  if (page === 'browse.admin.release-notes') return { fallbackRoute: 'browse.release-notes' };
  if (page === 'browse.admin.release-notes.show')
    return { fallbackRoute: 'browse.release-notes.show', params };
  return {};
}
