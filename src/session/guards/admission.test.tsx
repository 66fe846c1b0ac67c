import { Admission } from '@core/router/admission';
import type { Behaviour } from '@core/router/behaviour';
import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { mount, type ScreenLoader } from '@core/router/tree/mount';
import { useService } from '@core/services/use-service';
import { waitUntil } from '@core/tasks/waits';
import { modelTask } from '@data/loading/model-task';
import type { DemoUser } from '@demo/demo-users';
import type { DemoServer } from '@demo/server/demo-server';
import { FlashMessages } from '@platform/flash/flash-messages';
import { act, screen, waitFor } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { when } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { describe, expect, test } from 'vitest';
import { NavHierarchy } from '../navigation/nav-hierarchy';
import {
  ADMIN,
  BRANCH,
  CUSTOMER,
  DEVELOPER,
  MATERIAL_SUPPLIER,
  TRUCKER,
  USER,
} from '../navigation/perspectives';
import { FinancialRights } from '../rights/financial-rights';
import { SessionUser } from '../user/session-user';
import { DEFAULT_MESSAGE } from './deny-admission';
import { requireAnyRight } from './guards';

function page(...behaviours: Behaviour[]): ScreenLoader {
  class ProbeRoute extends Route {
    override behaviours = behaviours;
  }
  return () => Promise.resolve(routeView(ProbeRoute, () => <p>Inside</p>));
}

/** Redirects to another page while its visitor is being refused. */
class LeadingOnRoute extends Route {
  override modelTask = modelTask(this, function* () {
    yield* waitUntil(() => !this.isWanted);
    this.replaceWith(TRUCKER);
  });
}

/** Keeps showing the rights that the visitor had when this was first drawn. */
const FirstStanding = observer(function FirstStanding() {
  const user = useService(SessionUser);
  const [isManager] = useState(
    user.isManagerMemberOfBranch || user.isManagerMemberOfCustomer || user.isManagerMemberOfTrucker,
  );
  return <p>{isManager ? 'A manager' : 'No manager'}</p>;
});

const mounts = [
  mount([ADMIN, CUSTOMER, TRUCKER, DEVELOPER, MATERIAL_SUPPLIER, USER], { open: page() }),
  mount([BRANCH, CUSTOMER, TRUCKER], {
    first: { page: () => Promise.resolve(FirstStanding), admits: 'everybody' },
    'leading-on': () => Promise.resolve(routeView(LeadingOnRoute, () => null)),
  }),
  mount(BRANCH, {
    open: { page: page(), admits: 'everybody' },
    'for-nobody-else': page(),
    'in-the-menu': { page: page(), sidebar: { beside: 'Plans', rights: ['isManagerMemberOfBranch'] } },
    'in-the-menu.child': page(),
    'for-admins': { page: page(), admits: ['isAdmin'] },
    'for-managers': { page: page(), admits: ['isActuallyAdmin', 'isManagerMemberOfBranch'] },
    'for-cop': {
      page: page(requireAnyRight(['isAdmin', 'isManagerMemberOfBranch'])),
      admits: 'everybody',
    },
  }),
  mount(CUSTOMER, { 'for-managers': { page: page(), admits: ['isManagerOfCustomer'] } }),
  mount(TRUCKER, {
    'manager-page': { page: page(), admits: ['isManagerOfTrucker'], fallbackRoute: TRUCKER },
    'rate-page': { page: page(), admits: ['canSeeRatesOfTrucker'], fallbackRoute: TRUCKER },
  }),
];

const B = '/browse/branches/1';

/** Customer 1 works with trucker 1 only. */
function linkFirstCustomer({ db }: DemoServer): void {
  for (const link of db.all('customer-truckers')) link.remove();
  db.add('customer-truckers', { customer: 1, trucker: 1 });
}

async function start(options: AppOptions) {
  const started = await startApp({
    at: '/browse/users/me/open',
    mounts,
    prepare: linkFirstCustomer,
    ...options,
  });
  const { app, router, networkIdle } = started;
  const settle = () => act(() => networkIdle().then(() => router.settled()));

  async function isAdmittedTo(address: string): Promise<boolean> {
    const flashMessages = app.use(FlashMessages);
    act(() => flashMessages.clearMessages());
    await started.visit(address);
    await settle();

    const isAdmitted = router.current?.address === address;
    expect(
      flashMessages.queue.map(({ message }) => message),
      address,
    ).toEqual(isAdmitted ? [] : [DEFAULT_MESSAGE]);
    expect(screen.queryByText('Inside') !== null, address).toBe(isAdmitted);
    return isAdmitted;
  }

  await settle();
  return { ...started, settle, isAdmittedTo, sessionUser: app.use(SessionUser) };
}

/** "hidden" is the administrator shown as a non-administrator. */
type Visitor = DemoUser | 'hidden';

const STAFF: Visitor[] = ['admin', 'planner', 'operations'];
const EVERYBODY: Visitor[] = [
  ...STAFF,
  'hidden',
  'customer',
  'trucker',
  'driver',
  'supplier',
  'developer',
  'outsider',
];

const ADMITTED: Record<string, Visitor[]> = {
  '/browse/admin/open': ['admin'],
  '/browse/users/me/open': EVERYBODY,
  [`${B}/open`]: EVERYBODY,
  [`${B}/for-nobody-else`]: STAFF,
  [`${B}/in-the-menu`]: ['planner'],
  [`${B}/in-the-menu/child`]: ['planner'],
  [`${B}/for-admins`]: ['admin'],
  [`${B}/for-managers`]: ['admin', 'hidden', 'planner'],
  [`${B}/for-cop`]: ['admin', 'planner'],
  '/browse/branches/2/for-nobody-else': ['admin'],
  [`${B}/customers/1/open`]: [...STAFF, 'customer'],
  [`${B}/customers/1/for-managers`]: [...STAFF, 'customer'],
  [`${B}/customers/2/open`]: STAFF,
  [`${B}/truckers/1/open`]: [...STAFF, 'customer', 'trucker', 'driver'],
  [`${B}/truckers/1/manager-page`]: [...STAFF, 'customer', 'trucker'],
  [`${B}/truckers/1/rate-page`]: [...STAFF, 'customer', 'trucker'],
  [`${B}/truckers/2/open`]: STAFF,
  [`${B}/developers/1/open`]: [...STAFF, 'developer'],
  [`${B}/material-suppliers/1/open`]: [...STAFF, 'supplier'],
};

test.each(EVERYBODY)('who is admitted where: %s', async (visitor) => {
  const { sessionUser, isAdmittedTo } = await start({ as: visitor === 'hidden' ? 'admin' : visitor });
  if (visitor === 'hidden') act(sessionUser.toggleIsShowingAsNonAdmin);

  const admittedTo: string[] = [];
  for (const address of Object.keys(ADMITTED)) if (await isAdmittedTo(address)) admittedTo.push(address);

  expect(admittedTo).toEqual(Object.keys(ADMITTED).filter((address) => ADMITTED[address]?.includes(visitor)));
});

test("a customer's operations member sees the customer, but neither its managers' pages nor its truckers", async () => {
  const { isAdmittedTo } = await start({
    as: 'customer',
    prepare({ db }) {
      for (const membership of db.where('customer-memberships', { user: 3 }))
        membership.set({ kind: 'operations' });
    },
  });

  expect(await isAdmittedTo(`${B}/customers/1/open`)).toBe(true);
  expect(await isAdmittedTo(`${B}/customers/1/for-managers`)).toBe(false);
  expect(await isAdmittedTo(`${B}/truckers/1/open`)).toBe(false);
});

test("a customer's manager gets links to the truckers that work with the customer, and to no others", async () => {
  const { app, router } = await start({ as: 'customer' });
  const isOpen = (truckerId: number) =>
    app.use(Admission).admits(router.tree.destinationOf(`${B}/truckers/${truckerId}/open`));

  await when(() => !isOpen(2), { timeout: 20_000 });
  expect(isOpen(1)).toBe(true);
});

test.each([
  [1, true],
  [2, false],
])("a trucker's driver who manages customer %i, on a manager's page: %s", async (customer, isAdmitted) => {
  const { isAdmittedTo } = await start({
    as: 'driver',
    prepare(demo) {
      linkFirstCustomer(demo);
      demo.db.add('customer-memberships', {
        user: 5,
        organization: demo.db.get('customers', customer),
        kind: 'manager',
      });
    },
  });

  expect(await isAdmittedTo(`${B}/truckers/1/manager-page`)).toBe(isAdmitted);
});

test('a driver who may see rates is admitted to a rate page', async () => {
  const { isAdmittedTo } = await start({
    as: 'driver',
    prepare({ db }) {
      for (const membership of db.where('trucker-memberships', { user: 5 }))
        membership.set({ 'can-see-rates-as-driver': true });
    },
  });

  expect(await isAdmittedTo(`${B}/truckers/1/rate-page`)).toBe(true);
});

test.each([
  [
    'operations',
    'truckers',
    false,
    {
      canUserViewTruckerFinancials: true,
      canUserViewCustomerFinancials: true,
      canUserViewProjectFinancials: true,
    },
  ],
  [
    'customer',
    'customers',
    false,
    {
      canUserViewTruckerFinancials: false,
      canUserViewTruckerPay: false,
      canUserViewCustomerFinancials: true,
      canUserViewProjectFinancials: false,
    },
  ],
  ['trucker', 'truckers', true, { canUserViewTruckerFinancials: true, canUserViewCustomerFinancials: false }],
  ['trucker', 'truckers', false, { canUserViewTruckerFinancials: false, canUserViewTruckerPay: true }],
  ['driver', 'truckers', true, { canUserViewTruckerFinancials: false, canUserViewTruckerPay: false }],
] as const)(
  'whose costs the %s sees at one of the %s (managers see rates: %s)',
  async (as, kind, seesRates, expected) => {
    const { app } = await start({
      as,
      at: `${B}/${kind}/1/open`,
      prepare({ db }) {
        for (const row of db.all('trucker-memberships')) row.set({ 'can-see-rates-as-manager': seesRates });
      },
    });

    expect(app.use(FinancialRights)).toMatchObject(expected);
  },
);

test.each([
  ['customer', 'customers', false, false],
  ['customer', 'customers', true, true],
  // The customer works with this trucker.
  ['customer', 'truckers', false, false],
  ['planner', 'customers', false, true],
  ['trucker', 'truckers', false, true],
] as const)(
  "the %s at one of the %s (customers may call drivers: %s) reads a driver's number: %s",
  async (as, kind, mayCall, expected) => {
    const { app } = await start({
      as,
      at: `${B}/${kind}/1/open`,
      prepare({ db }) {
        db.get('brokers', 1).set({ 'can-customers-see-driver-contact-information': mayCall });
      },
    });
    const driver = { id: '5', mobileNumber: '+13125550105' };

    expect('mobileNumber' in app.use(SessionUser).contactsOf(driver, '1')).toBe(expected);
  },
);

test.each([B, `${B}/customers/1`, `${B}/truckers/1`])(
  'the older address of the settings of %s leaves no step for Back',
  async (organization) => {
    const { router, visit, settle } = await start({ as: 'planner' });

    await visit(`${organization}/preferences`);
    expect(router.current?.address).toBe(`${organization}/settings`);

    act(() => router.back());
    await settle();
    expect(router.current?.address).toBe('/browse/users/me/open');
  },
);

test("an administrator's link to a release note leads everybody else to the same note", async () => {
  const { router, visit } = await start({ as: 'driver' });

  await visit('/browse/admin/release-notes/7');
  expect(router.current?.address).toBe('/browse/release-notes/7');
});

test('a refused user asks for neither the organization nor, managing no customer, for links', async () => {
  const { demo, isAdmittedTo } = await start({ as: 'outsider' });
  await isAdmittedTo(`${B}/truckers/1/open`);
  await isAdmittedTo(`${B}/customers/1/open`);

  const paths = demo.requests.map(({ address }) => address.split('?')[0] ?? '');
  expect(paths).toContain('/v1/trucker-memberships');
  expect(paths.filter((path) => /^\/v1\/(truckers|customers|customer-truckers)\b/.test(path))).toEqual([]);
});

test('somebody who is made a manager while at work is admitted without a reload of the client', async () => {
  const { demo, sessionUser, isAdmittedTo } = await start({ as: 'operations', at: `${B}/open` });
  demo.db.where('broker-memberships', { user: sessionUser.userId })[0]?.set({ kind: 'manager' });

  expect(await isAdmittedTo(`${B}/for-managers`)).toBe(true);
  expect(sessionUser.isManagerMemberOfBranch).toBe(true);
});

test.each([
  ['planner', B],
  ['customer', `${B}/customers/1`],
  ['trucker', `${B}/truckers/1`],
] as const)(
  'a screen that the %s opens at its own address knows at once what they are there',
  async (as, at) => {
    await start({
      as,
      at: `${at}/first`,
      prepare: ({ faults }) => faults.add({ path: /-memberships\?/, delay: 100 }),
    });

    expect(screen.getByText('A manager')).toBeVisible();
  },
);

test('a screen does not wait for memberships that do not count there', async () => {
  let release = () => {};
  await startApp({
    as: 'planner',
    at: `${B}/first`,
    mounts,
    prepare: ({ faults }) => (release = faults.hold({ path: '/v1/developer-memberships' })),
  });

  await screen.findByText('A manager');
  release();
});

test('a page that leads on does not keep somebody who is being sent away', async () => {
  const { router, visit, settle } = await start({ as: 'trucker' });
  await visit(`${B}/truckers/2/leading-on`);
  await settle();

  expect(router.current?.address).toBe('/browse');
});

test('somebody who sets off elsewhere while a page is judged arrives there', async () => {
  const { demo, router, settle } = await start({ as: 'operations', at: `${B}/open` });
  const release = demo.faults.hold({ path: '/v1/broker-memberships' });
  act(() => router.visit(`${B}/for-managers`));
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('-memberships'));
  act(() => router.visit(`${B}/for-nobody-else`));
  release();
  await settle();

  expect(router.current?.address).toBe(`${B}/for-nobody-else`);
});

test("a manager's deep link waits for the branch before it is judged", async () => {
  let release = () => {};
  const { router, networkIdle } = await startApp({
    as: 'planner',
    at: `${B}/for-cop`,
    mounts,
    prepare: ({ faults }) => (release = faults.hold({ path: '/v1/brokers/1' })),
  });

  release();
  await act(networkIdle);
  expect(router.current?.address).toBe(`${B}/for-cop`);
});

describe('rights end with their screens', () => {
  test.each([
    ['customer', 'truckers', 'isManagerOfTrucker'],
    ['customer', 'customers', 'isManagerOfCustomer'],
    ['supplier', 'material-suppliers', 'isManagerOfMaterialSupplier'],
  ] as const)('the %s, on leaving one of the %s', async (as, organizations, right) => {
    const { app, sessionUser, isAdmittedTo } = await start({ as, at: `${B}/${organizations}/1/open` });
    expect(sessionUser[right]).toBe(true);

    await isAdmittedTo(`${B}/open`);
    expect(sessionUser[right]).toBe(false);
    expect(app.use(NavHierarchy)).toMatchObject({
      branchId: '1',
      customer: null,
      trucker: null,
      truckerCustomer: null,
      materialSupplier: null,
    });
  });

  test("one branch's membership grants nothing while the next one loads", async () => {
    const { app, demo, visit, sessionUser } = await start({ as: 'planner', at: `${B}/open` });
    expect(sessionUser.isManagerMemberOfBranch).toBe(true);

    const release = demo.faults.hold({ path: '/v1/brokers/2' });
    await visit('/browse/branches/2/open');

    expect([app.use(NavHierarchy).branchId, sessionUser.branch, sessionUser.isMemberOfBranch]).toEqual([
      '2',
      null,
      false,
    ]);
    release();
  });
});

test('when the branch fails to load, a guarded screen shows why and an unguarded one keeps the stored copy', async () => {
  const { demo, router, visit, settle, sessionUser, isAdmittedTo } = await start({
    as: 'outsider',
    at: `${B}/open`,
  });
  await isAdmittedTo('/browse/users/me/open');
  demo.faults.add({ path: '/v1/brokers/1', status: 400, detail: 'The branch is away' });

  expect(await isAdmittedTo(`${B}/open`)).toBe(true);
  expect(sessionUser.branch?.id).toBe('1');

  for (const address of [`${B}/for-cop`, `${B}/customers/1/open`]) {
    await visit(address);
    await settle();

    expect(router.current?.address).toBe(address);
    expect(screen.getByText('The branch is away')).toBeVisible();
    expect(screen.queryByText('Inside')).toBeNull();
  }
});
