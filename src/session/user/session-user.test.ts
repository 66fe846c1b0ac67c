import { spawn } from '@core/tasks/spawn';
import { settled } from '@core/tasks/waits';
import { Store } from '@data/store/store';
import { DEMO_USERS } from '@demo/demo-users';
import { ErrorReports } from '@platform/error-reports/error-reports';
import { IdleDetector } from '@platform/idle/idle-detector';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { startServices } from '@testing/start-services';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import { dereferenceLabel } from '../rights/dereference-label';
import { rightsLabels } from '../rights/rights-labels';
import { RightsResolver } from '../rights/rights-resolver';
import { CurrentUser } from './current-user';
import { deviceInfo } from './device-info';
import { loadSessionUser } from './load-session-user';
import { SessionUser } from './session-user';

test("the user's standing is loaded, and reports carry who they are", async () => {
  const { app, sessionUser, errorReports } = await startSession({ as: 'driver' });
  app.use(ErrorReports).info('Hello');

  expect(sessionUser).toMatchObject({
    userId: '5',
    isDriver: true,
    isAdmin: false,
    isBrokerOrTruckerManager: false,
  });
  expect(
    sessionUser.membershipOptions.truckerMemberships.map(({ organizationId }) => organizationId),
  ).toEqual(['1']);
  expect(errorReports.reports.at(-1)).toMatchObject({
    person: { id: '5', username: 'Dale Kowalczyk', email: 'driver@example.com' },
    context: { appVersion: '20c48c5a', nativeAppVersion: null, isMasquerading: false },
  });
});

test('memberships of a kind that cannot be read hide none of the others', async () => {
  const { app } = await startServices({
    as: 'driver',
    prepare({ faults }) {
      faults.add({ path: '/v1/developer-memberships', status: 403 });
      faults.add({ path: '/v1/trucker-memberships', delay: 100 });
    },
  });
  await spawn(app, () => loadSessionUser(app));
  const { membershipOptions } = app.use(SessionUser);

  expect(await settled(membershipOptions.wait())).toMatchObject({ state: 'failed' });
  expect(membershipOptions.truckerMemberships).toHaveLength(1);
  expect(app.use(NavHierarchy).membershipOrganization?.id).toBe('1');

  const forOrgs = [await app.use(Store).find('trucker', '1')];
  const question = { forOrgs, rights: ['isMemberOfTrucker'] } as const;
  expect(await app.use(RightsResolver).resolveRightsTask.perform(question)).toBe(true);
});

test("screens are translated into the user's default language", async () => {
  const { app } = await startSession({
    as: 'outsider',
    prepare({ db }) {
      const user = DEMO_USERS.outsider.id;
      db.add('user-languages', { user, language: db.add('languages', { code: 'pl' }) });
      db.add('user-languages', {
        user,
        language: db.add('languages', { code: 'pt-BR' }),
        'is-default': true,
      });
    },
  });

  expect(app.use(GoogleTranslate).toLang).toBe('pt');
});

test('polling stops while the user is idle and until a pause has passed', async () => {
  const { app, clock, sessionUser } = await startSession();

  sessionUser.stopPollingTillAt = new Date(clock.now().getTime() + 3_600_000);
  expect(sessionUser.isSafeToPoll).toBe(false);

  clock.advance(3_601_000);
  expect(sessionUser.isSafeToPoll).toBe(true);

  app.use(IdleDetector).isUserIdle = true;
  expect(sessionUser.isSafeToPoll).toBe(false);
});

test('an administrator shown as a non-administrator still counts as a member of the branch', async () => {
  const { sessionUser } = await startSession();
  sessionUser.toggleIsShowingAsNonAdmin();

  expect(sessionUser).toMatchObject({
    isAdmin: false,
    isManagerOfCustomer: true,
    isManagerMemberOfCustomer: false,
  });
  expect(sessionUser.resolve([])).toBe(false);
});

test.each([
  ['trucker', 'trucker', true],
  ['trucker', 'customer', false],
  ['driver', 'trucker', false],
  ['planner', 'customer', true],
  ['outsider', 'trucker', false],
  ['admin', 'customer', true],
] as const)(
  "may the %s edit an agreement of branch 1 and trucker 1 from the %s's side: %s",
  async (as, perspective, expected) => {
    const { app, store } = await startSession({ as });
    const resolver = app.use(RightsResolver);

    const forOrgs = [await store.find('broker', '1'), await store.find('trucker', '1')];
    const rights = resolver.rightsFor({ perspective, modelName: 'rate-agreement', action: 'edit' });

    expect(await resolver.resolveRightsTask.perform({ forOrgs, rights })).toBe(expected);
  },
);

test('a type without a policy grants nothing, and is reported', async () => {
  const { app, errorReports } = await startSession();

  expect(
    app.use(RightsResolver).rightsFor({ perspective: 'trucker', modelName: 'pier', action: 'show' }),
  ).toEqual([]);
  expect(errorReports.reports).toMatchObject([
    { message: "Model 'pier' is not yet supported for rights-resolver" },
  ]);
});

test("a right's label follows references and lists, and ends blank in a circle", async () => {
  const { labelsFor } = rightsLabels(await startSession());
  expect(dereferenceLabel('canUserViewCustomerInvoice', labelsFor)).toBe('Admin or Branch Manager');

  expect(dereferenceLabel('a', { a: ['Owner', '@b'], b: 'Driver' })).toBe('Owner or Driver');
  expect(dereferenceLabel('a', { a: '@b', b: '@a' })).toBe('');
});

const RECORD_RIGHTS = [
  'canUserViewCustomerShift',
  'canUserViewTruckerShift',
  'canUserReviewPlan',
  'canUserViewTender',
  'canUserViewSummaryFinancials',
  'isSellerOfTruckerTender',
] as const;

test.each([
  ['nobody', {}, []],
  ['a member of the branch', { membershipForBranch: { kind: 'operations' } }, [...RECORD_RIGHTS]],
  [
    'a member of the customer',
    { membershipForCustomer: { kind: 'operations' } },
    ['canUserViewCustomerShift', 'canUserReviewPlan'],
  ],
  ['a driver of the trucker', { membershipForTrucker: { kind: 'operations' } }, ['canUserViewTruckerShift']],
  [
    'a manager of the trucker',
    { membershipForTrucker: { kind: 'manager' } },
    ['canUserViewTruckerShift', 'isSellerOfTruckerTender'],
  ],
  [
    'a manager of a customer that works with the trucker',
    { isManagerOfTruckerCustomerTrucker: true },
    ['canUserViewCustomerShift', 'canUserViewTruckerShift', 'canUserReviewPlan', 'canUserViewTender'],
  ],
])('the rights to a record of %s', async (_who, standing, expected) => {
  const session = await startSession({ as: 'outsider' });
  Object.assign(session.sessionUser, standing);

  const rights = rightsLabels(session);
  expect(RECORD_RIGHTS.filter((right) => rights[right])).toEqual(expected);
});

test('the server says whom the user may change', async () => {
  const { app } = await startSession({ as: 'driver' });
  const { canUpdateUserTask } = app.use(CurrentUser);

  const results = await Promise.all(['5', '2', ''].map((id) => canUpdateUserTask.perform(id)));
  expect(results).toEqual([true, false, false]);
});

test("a phone's name keeps only printable ASCII", () => {
  const phone = { platform: 'ios', model: 'X', manufacturer: 'Apple', osVersion: '17' } as const;

  expect(deviceInfo({ ...phone, name: 'José’s 🚚 phone' })).toMatchObject({
    name: 'Joss  phone',
    version: '17',
  });
  expect(deviceInfo(phone)).not.toHaveProperty('name');
});

test('a server that is busy when the client starts is asked again', async () => {
  const { sessionUser } = await startSession({
    prepare: ({ faults }) => faults.add({ path: '/v1/users/me', status: 503, times: 2 }),
  });

  expect(sessionUser.userId).toBe('1');
});
