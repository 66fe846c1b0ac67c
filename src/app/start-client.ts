import { Router } from '@core/router/router';
import type { App } from '@core/services/app';
import { isEmptyObject } from '@lib/values/objects';
import { AccessToken } from '@platform/access-token/access-token';
import { NPlusOneReporter } from '@platform/error-reports/n-plus-one-reporter';
import { Native } from '@platform/shell/native';
import { UiStorage } from '@platform/storage/ui-storage';
import { Scroller } from '@session/layout/scroller';
import { Session } from '@session/user/session';
import { FocusKeeper } from './frame/focus-keeper';
import { ExpiredSession } from './start-up/expired-session';

/** Restores the stored session and sets off to the first screen, which `Router.settled` waits for. */
export async function startClient(app: App): Promise<void> {
  await app.use(AccessToken).restore();

  app.use(Session).start();
  app.use(ExpiredSession).start();
  app.use(NPlusOneReporter).start();
  app.use(Scroller).start();
  app.use(FocusKeeper).start();
  app.use(Router).start();

  if (app.use(UiStorage).get<unknown[]>('asyncDriverAssignments')?.length) {
    const { AsyncDriverAssigner } = await import('@features/shifts/assigning/async-driver-assigner');
    app.use(AsyncDriverAssigner).resumeTask.start();
  }

  if (!isEmptyObject(app.use(UiStorage).get('unsentInspections') ?? {})) {
    const { InspectionsManager } = await import('@features/tickets/inspections/inspections-manager');
    app.use(InspectionsManager).resumeTask.start();
  }

  if (app.use(Native).isNativeApp) {
    const { PhoneSession } = await import('./start-up/phone-session');
    app.use(PhoneSession).runTask.start();
  }
}
