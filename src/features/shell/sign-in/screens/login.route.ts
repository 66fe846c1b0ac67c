import { Route } from '@core/router/route';
import { Device } from '@platform/shell/device';
import { Session } from '@session/user/session';

/** Encloses the sign-in screens, which are for the signed out and need the device's id. */
export class LoginRoute extends Route {
  override beforeModel() {
    return this.use(Session).isAuthenticated ? this.replaceWith('now') : this.use(Device).whenIdentified;
  }
}
