import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { AccessToken } from '@platform/access-token/access-token';
import { NPlusOneReporter } from '@platform/error-reports/n-plus-one-reporter';
import { Device } from '@platform/shell/device';
import { Native } from '@platform/shell/native';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { PageGuard } from '@session/guards/page-guard';
import { Scroller } from '@session/layout/scroller';
import { Session } from '@session/user/session';
import { OpenOverlays } from '@ui/overlays/open-overlays';
import { Printing } from '@ui/print/printing';
import { ExpiredSession } from './start-up/expired-session';
import { MemoryReadings } from './start-up/memory-readings';
import { PageErrors } from './start-up/page-errors';
import { UnfinishedWork } from './start-up/unfinished-work';

/** Restores the stored session and opens the first screen. `Router.settled` waits for that screen. */
export async function startClient(app: App): Promise<void> {
  const device = app.use(Device);
  await Promise.all([app.use(AccessToken).restore(), device.whenIdentified]);
  // The device's language holds until somebody signs in. Then the user's own language does.
  app.use(GoogleTranslate).changeLocale(device.languageTag);

  app.use(Session).start();
  app.use(OpenOverlays).start();
  app.use(PageGuard).start();
  app.use(ExpiredSession).start();
  app.use(NPlusOneReporter).start();
  app.use(MemoryReadings).start();
  app.use(PageErrors).start();
  app.use(Scroller).start();
  // Starts the service, so that Ctrl+P prints any page.
  app.use(Printing);
  app.use(Router).start();
  app.use(UnfinishedWork).resumeTask.start();

  if (app.use(Native).isNativeApp) {
    const { PhoneSession } = await import('./start-up/phone-session');
    app.use(PhoneSession).runTask.start();
  }
}
