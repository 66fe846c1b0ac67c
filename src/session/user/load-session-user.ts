import type { App } from '@core/services/app';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { all, fromPromise } from '@core/tasks/waits';
import { patiently } from '@data/loading/patiently';
import { Masking } from '@data/masking/masking';
import { NewRecordSender } from '@data/persistence/new-record-sender';
import { Server } from '@data/server/server';
import { RecordTypeLoader } from '@data/store/record-type-loader';
import { Store } from '@data/store/store';
import { CrashLog } from '@platform/error-reports/crash-log';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { appVersionInfo } from '@platform/shell/app-version-info';
import { Device } from '@platform/shell/device';
import { Native } from '@platform/shell/native';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { ProperNames } from '@platform/translation/proper-names';
import { runInAction } from 'mobx';
import { deviceInfo } from './device-info';
import { findUserOfToken } from './session-requests';
import { SessionUser } from './session-user';

/** Loads the user of the access token. Their memberships load later, and only the screens of an organization wait for them. */
export function* loadSessionUser(app: App): Flow {
  const [document] = yield* all([
    spawn(app, () =>
      patiently(() => fromPromise((signal) => app.use(Server).document({ ...findUserOfToken(), signal }))),
    ),
    fromPromise(() => app.use(RecordTypeLoader).loadAll()),
    fromPromise(() => app.use(Device).whenIdentified),
    // Prepare the made-up names first, because a record gets them when it arrives.
    fromPromise(() => app.use(Masking).prepare()),
  ]);

  const [user] = app.use(Store).push(document, 'user');
  if (!user) throw new Error('The server named no user for this session.');

  const sessionUser = app.use(SessionUser);
  const meta = app.use(Masking).shownMeta(document.meta ?? {});

  runInAction(() => {
    sessionUser.user = user;
    sessionUser.isDriver = Boolean(user.meta.is_driver);
    sessionUser.isLaborer = Boolean(user.meta.is_laborer);
    user.isMasquerading = Boolean(meta.masquerading);
    user.masqueradeId = textOf(meta['current-user-id']);
    user.masqueradeName = textOf(meta['masquerading-name']);
    sessionUser.membershipOptions.load(user.id);
  });

  app.use(NewRecordSender).userId = user.id;
  describeToReports(app, user);

  const language = user.userLanguages.find(({ isDefault }) => isDefault)?.language;
  app.use(GoogleTranslate).changeLocale(language?.code ?? app.use(Device).languageTag);
  // The user's record arrived before their language was known, so add the name here.
  app.use(ProperNames).add(user.name);
}

function describeToReports(app: App, user: RecordOf<'user'>): void {
  const { isMasquerading, masqueradeId, masqueradeName } = user;
  const { isNativeApp, device } = app.use(Native);

  app.use(CrashLog).setUserDetails(user);
  app.use(ErrorReports).configure({
    person: { id: user.id, username: user.name, email: user.emailAddress },
    context: {
      isNativeApp,
      ...appVersionInfo(app),
      deviceInfo: device && deviceInfo(device),
      isMasquerading,
      masqueradeId,
      masqueradeName,
    },
  });
}

function textOf(value: unknown): string | null {
  return typeof value === 'string' || typeof value === 'number' ? String(value) : null;
}
