import { Route } from '@core/router/route';
import type { Transition } from '@core/router/transition';
import { type Denial, denyAdmission } from '../guards/deny-admission';
import { defaultAllowedAdminOnly } from '../guards/guards';
import { SessionUser } from '../user/session-user';

/** Encloses the administrators' screens. */
export class AdminRoute extends Route {
  override beforeModel({ to }: Transition): void {
    if (!this.use(SessionUser).resolve(defaultAllowedAdminOnly)) denyAdmission(this, publicCounterpartOf(to));
  }
}

/** Administrators share links to release notes, which everybody may read at another address. */
function publicCounterpartOf({ name, params }: Transition['to']): Denial {
  const page = name.replace(/\.index$/, '');

  if (page === 'browse.admin.release-notes') return { fallbackRoute: 'browse.release-notes' };
  if (page === 'browse.admin.release-notes.show')
    return { fallbackRoute: 'browse.release-notes.show', params };
  return {};
}
