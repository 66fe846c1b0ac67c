import type { App } from '@core/services/app';
import { Configuration } from '@platform/configuration/configuration';
import { SessionUser } from '@session/user/session-user';

/** Returns a link that opens an e-mail to support and names the user. Undefined if no address is set. */
export function supportAddress(app: App): string | undefined {
  const { supportEmail } = app.use(Configuration);
  const { user } = app.use(SessionUser);
  const signature = `\n\n----\n Ovan User: ${user?.name ?? ''} (id: ${user?.id ?? ''})`;

  return supportEmail && `mailto:${supportEmail}?body=${encodeURIComponent(signature)}`;
}
