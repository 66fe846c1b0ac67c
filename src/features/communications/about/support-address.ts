import type { App } from '@core/services/app';
import { Configuration } from '@platform/configuration/configuration';
import { SessionUser } from '@session/user/session-user';

/** Opens an e-mail to support that says who writes. None while no address is set. */
export function supportAddress(app: App): string | undefined {
  const { supportEmail } = app.use(Configuration);
  const { user } = app.use(SessionUser);
  const signature = `\n\n----\n Ovan User: ${user?.name ?? ''} (id: ${user?.id ?? ''})`;

  return supportEmail && `mailto:${supportEmail}?body=${encodeURIComponent(signature)}`;
}
