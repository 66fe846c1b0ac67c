import { spawn } from '@core/tasks/spawn';
import { Tries } from '@data/persistence/tries';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { press } from '@testing/press';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startSession } from '@testing/start-session';
import { expect, test, vi } from 'vitest';
import { OrderDraft } from './order-draft';
import { INCLUDES } from './order-includes';
import { ShiftsMatchingRelease } from './releases/shifts-matching-release';
import { TruckerReleases } from './releases/trucker-releases';

const ORDERS = '/browse/branches/1/customers/1/material-purchase-orders';

/** Fills in an order of 1,060 tons with three releases. */
async function fillIn(user: UserEvent) {
  await screen.findByText('Terms');
  await pickOption(user, /^Material supplier/i, 'Bluffside Stone & Recycling');
  await pickOption(user, /^Material type/i, /^CA-6/);
  await pickOption(user, /^Unit of measure/i, 'Ton');
  await user.type(screen.getByLabelText(/^Quantity/), '1,060');
  await user.click(screen.getByLabelText('Approve the order'));
  await user.click(screen.getByText('Create releases'));
  await user.click(screen.getByLabelText('Approve the releases'));
  await user.type(screen.getByLabelText(/^Number of releases/), '3');
  await user.type(screen.getByLabelText(/^Each release holds/), '22');
}

test.each([
  { isRefused: false, statuses: ['approved', 'approved', 'approved'] },
  { isRefused: true, statuses: [] },
])(
  'an order is saved and opened among its customer’s, with releases refused: $isRefused',
  async ({ isRefused, statuses }) => {
    const { app, user, demo, router } = await startApp({ as: 'planner', at: `${ORDERS}/new` });
    if (isRefused)
      demo.faults.add({
        method: 'POST',
        path: '/v1/material-purchase-order-releases',
        status: 422,
        detail: 'Over the limit',
      });

    await fillIn(user);
    press('Create');

    await waitFor(() => expect(router.current?.address).toMatch(new RegExp(`^${ORDERS}/\\d+$`)));
    const [order] = demo.db.where('material-purchase-orders', {
      quantity: 1060,
      status: 'approved',
      customer: 1,
    });
    expect(order?.many('releases').map((release) => release.text('status'))).toEqual(statuses);
    expect(JSON.stringify(flashTexts(app)).includes('Over the limit')).toBe(isRefused);
  },
);

test('an order gets its releases although the user leaves while it is being saved', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: `${ORDERS}/new` });

  await fillIn(user);
  const release = demo.faults.hold({ method: 'POST', path: '/v1/material-purchase-orders' });
  press('Create');
  await visit(ORDERS);
  release();

  await waitFor(() =>
    expect(demo.db.where('material-purchase-orders', { quantity: 1060 })[0]?.many('releases')).toHaveLength(
      3,
    ),
  );
});

test('a new order until "12/31" that is entered in January holds for this year', async () => {
  const now = new Date('2027-01-11T15:00:00Z');
  const { user } = await startApp({ as: 'planner', at: `${ORDERS}/new`, now });

  const until = await screen.findByLabelText('Tickets until: date');
  await user.type(until, '12/31{Tab}');
  expect(until).toHaveValue('2027-12-31');
});

test('an order that is gone leads to the list that it was opened from', async () => {
  const { router } = await startApp({ as: 'planner', at: `${ORDERS}/9999` });

  await waitFor(() => expect(router.current?.address).toBe(ORDERS));
});

test('a supplier finds a release by its whole token, keeps the ticket number through a refusal and a lost response, and redeems it', async () => {
  const { user, demo, store } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1/material-purchase-orders',
    prepare({ db }) {
      const order = db.add('material-purchase-orders', {
        status: 'approved',
        broker: 1,
        'material-supplier': 1,
      });
      db.add('material-purchase-order-releases', {
        id: 901,
        'purchase-order': order,
        status: 'approved',
        token: 'ZQ77AB',
      });
      db.add('material-purchase-order-releases', {
        id: 902,
        'purchase-order': order,
        status: 'editing',
        token: 'DRAFT1',
      });
    },
  });
  await screen.findByText('ZQ77AB');
  await store.find('material-purchase-order-release', '902');

  await user.type(screen.getByRole('searchbox', { name: /Token/ }), 'draft1');
  await screen.findByText('No release has this token');
  demo.db.get('material-purchase-order-releases', 902).set({ status: 'approved' });
  press('Look Again');
  await user.click(await screen.findByRole('button', { name: 'Redeem DRAFT1' }));

  // Somebody at another scale redeems the release first.
  demo.db.get('material-purchase-order-releases', 902).set({ status: 'redeemed' });
  await user.type(screen.getByLabelText(/^Ticket number/i), '5511');
  press('Redeem');
  await screen.findAllByText(/already been redeemed/);
  press('Cancel');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Redeem DRAFT1' })).toBeNull());
  await user.clear(screen.getByRole('searchbox', { name: /Token/ }));
  await user.type(screen.getByRole('searchbox', { name: /Token/ }), 'zq77a');
  await screen.findByText('No release has this token');
  await user.type(screen.getByRole('searchbox', { name: /Token/ }), 'B');
  await user.click(await screen.findByRole('button', { name: 'Redeem ZQ77AB' }));

  const creation = { method: 'POST', path: '/v1/material-purchase-order-release-redemptions', times: 1 };
  demo.faults.add({ ...creation, status: 422, detail: 'Scale closed' });
  await user.type(screen.getByLabelText(/^Ticket number/i), '5512');
  press('Redeem');
  await screen.findByText(/Scale closed/);
  demo.faults.add({ ...creation, drop: 'response' });
  press('Redeem');
  await screen.findByText(/could not be reached/);
  press('Redeem');

  await screen.findByText('Ticket 5512');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(demo.db.get('material-purchase-order-releases', 901).text('status')).toBe('redeemed');
});

test("a trucker's free releases load only once the list is opened, and then leave it when they are used", async () => {
  const { app, demo, show, store } = await startPiece();
  const isAsked = () => demo.requests.some((request) => JSON.stringify(request).includes('order-releases'));
  const free = demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    trucker: 1,
    status: 'approved',
    token: 'FREE01',
  });
  demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    trucker: 1,
    status: 'approved',
    token: 'TAKEN1',
    'tender-job-schedule-shift': 1,
  });
  const redeemed = demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    trucker: 1,
    status: 'approved',
    token: 'USED01',
  });
  // The order's page has loaded this release, which was redeemed since.
  await store.find('material-purchase-order', '1', { include: 'releases' });
  redeemed.set({ status: 'redeemed' });

  const { unmount } = show(<TruckerReleases truckerId="1" />);
  expect(isAsked()).toBe(false);
  press('Releases without a shift');

  await screen.findByText('FREE01');
  expect(isAsked()).toBe(true);
  expect(screen.queryByText('TAKEN1')).toBeNull();
  expect(screen.queryByText('USED01')).toBeNull();
  unmount();

  const setIsExpanded = vi.fn();
  show(<TruckerReleases truckerId="1" isExpanded setIsExpanded={setIsExpanded} />);
  await screen.findByText('FREE01');

  // Another driver uses the release while the list is open.
  free.set({ status: 'redeemed' });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(screen.queryByText('FREE01')).toBeNull());

  press('Releases without a shift');
  expect(setIsExpanded.mock.calls).toEqual([[false]]);
});

test('a release that another page had loaded is no longer redeemable after somebody else has redeemed it', async () => {
  const { demo, store, visit } = await startApp({
    as: 'supplier',
    at: '/browse/branches/1/material-suppliers/1',
    prepare({ db }) {
      const order = db.add('material-purchase-orders', {
        status: 'approved',
        broker: 1,
        'material-supplier': 1,
      });
      db.add('material-purchase-order-releases', {
        id: 901,
        'purchase-order': order,
        status: 'approved',
        token: 'ZQ77AB',
      });
    },
  });
  await store.find('material-purchase-order-release', '901', { include: 'purchase-order' });
  demo.db.get('material-purchase-order-releases', 901).set({ status: 'redeemed' });

  await visit('/browse/branches/1/material-suppliers/1/material-purchase-orders');
  await screen.findByText('ZQ77AB');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Redeem ZQ77AB' })).toBeNull());
});

test('matching shifts are asked for once for an order, and again for another day or customer', async () => {
  const { app, clock, demo } = await startPiece();
  const service = app.use(ShiftsMatchingRelease);
  const { today } = demo.db.calendar;
  const first = { releaseId: '1', purchaseOrderId: '1', startAtMin: today, startAtMax: today };

  for (const [change, requests] of [
    [{}, 1],
    [{ releaseId: '2' }, 0],
    [{ startAtMax: demo.db.calendar.day(1) }, 1],
    [{ customerId: '1' }, 1],
    [{ purchaseOrderId: null }, 0],
  ] as const) {
    const before = demo.requests.length;
    await service.fetchJobScheduleShiftsMatchingRelease.perform({ ...first, ...change });
    expect(demo.requests.length - before).toBe(requests);
  }

  expect(service.releases).toHaveLength(1);

  // Trucks may have been added to the plans since, so the service must ask again.
  const last = { ...first, customerId: '1' };
  const before = demo.requests.length;
  clock.advance(60_000);
  await service.fetchJobScheduleShiftsMatchingRelease.perform(last);
  expect(demo.requests.length - before).toBe(1);
});

test('a release is given to a trucker, corrected and deleted, but not once it is redeemed', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${ORDERS}/950`,
    prepare({ db }) {
      const order = db.add('material-purchase-orders', {
        id: 950,
        status: 'approved',
        broker: 1,
        customer: 1,
        'material-supplier': 1,
        quantity: 1060,
      });
      for (const [id, status] of [
        [951, 'approved'],
        [952, 'redeemed'],
      ] as const)
        db.add('material-purchase-order-releases', {
          id,
          status,
          'purchase-order': order,
          quantity: 22,
          token: `REL${id}`,
        });
    },
  });
  const trucker = demo.db.get('truckers', 1);

  await user.click(await screen.findByRole('button', { name: 'Edit REL951' }));
  expect(screen.queryByRole('button', { name: 'Edit REL952' })).toBeNull();
  await pickOption(user, /^Trucker/, trucker.text('company-name'));
  await user.clear(screen.getByLabelText(/^Quantity/));
  await user.type(screen.getByLabelText(/^Quantity/), '20');
  press('Update');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  const release = demo.db.get('material-purchase-order-releases', 951);
  expect(release.one('trucker')).toBe(trucker);
  expect(release.number('quantity')).toBe(20);
  expect(release.text('status')).toBe('approved');

  await user.click(screen.getByRole('button', { name: 'Edit REL951' }));
  await user.click(screen.getByLabelText('Approved'));
  press('Update');
  await waitFor(() => expect(release.text('status')).toBe('editing'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await user.click(screen.getByRole('button', { name: 'Edit REL951' }));
  release.set({ status: 'redeemed' });
  press('Delete');
  press('Confirm Delete');
  await screen.findByText('The release is now redeemed. Nothing was changed.');

  release.set({ status: 'approved' });
  press('Delete');
  press('Confirm Delete');
  await waitFor(() => expect(demo.db.find('material-purchase-order-releases', 951)).toBeUndefined());
  await waitFor(() => expect(screen.queryByText('REL951')).toBeNull());
});

test('the release of a shift that was cancelled can be taken off it, and given to another trucker', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${ORDERS}/1`,
    prepare: ({ db }) =>
      db.add('material-purchase-order-releases', {
        id: 951,
        status: 'approved',
        'purchase-order': 1,
        quantity: 22,
        token: 'REL951',
        trucker: 1,
        'tender-job-schedule-shift': 1,
      }),
  });
  const { db } = demo;
  const release = db.get('material-purchase-order-releases', 951);
  const other = db.get('truckers', 2);

  await screen.findByText(/On a shift of \w{3}, /);
  await user.click(screen.getByRole('button', { name: 'Edit REL951' }));
  expect(screen.getByRole('combobox', { name: /^Trucker/ })).toHaveProperty('disabled', true);
  await user.click(screen.getByRole('checkbox', { name: 'On a shift' }));
  await pickOption(user, /^Trucker/, other.text('company-name'));
  press('Update');

  await waitFor(() => expect(release.one('trucker')).toBe(other));
  expect(release.one('tender-job-schedule-shift')).toBeUndefined();
});

test("editing keeps an order's status, and deleting it leads back to the customer's list", async () => {
  const { user, demo, router } = await startApp({ as: 'planner', at: `${ORDERS}/1/edit` });

  await user.type(await screen.findByLabelText('Sales order number'), '-B');
  press('Update');
  await screen.findByText('SO-52840-B');
  expect(demo.db.get('material-purchase-orders', 1).text('status')).toBe('approved');

  await user.click(screen.getByRole('link', { name: 'Edit' }));
  await user.click(await screen.findByRole('button', { name: /^Delete/ }));
  await user.click(screen.getByRole('button', { name: /^Delete with \d+ releases?$/ }));

  await waitFor(() => expect(router.current?.address).toBe(ORDERS));
  expect(demo.db.find('material-purchase-orders', 1)).toBeUndefined();
});

test('a material does not stay when a supplier that does not sell it is chosen after it', async () => {
  const { user } = await startApp({ as: 'planner', at: `${ORDERS}/new` });

  await pickOption(user, /^Material type/i, /^N50 Binder/);
  await pickOption(user, /^Material supplier/i, 'Bluffside Stone & Recycling');

  expect(screen.getByRole('combobox', { name: /^Material type/i })).toHaveTextContent('Select');
});

test('another supplier brings no material along, although the materials have not been loaded yet', async () => {
  const { app, store } = await startSession({ as: 'planner' });
  const order = await store.find('material-purchase-order', '1');
  const draft = new OrderDraft(app, { order, brokerId: '1' });

  draft.setSupplier(order.materialSupplierId, '2');
  expect(draft.materialTypeId).toBe(order.materialTypeId);

  draft.setSupplier('999');
  expect(draft.materialTypeId).toBeNull();
});

test('whoever changes the site of an order hears of its releases that shifts have already', async () => {
  const { app, demo, store } = await startSession({ as: 'planner' });
  demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    status: 'approved',
    'tender-job-schedule-shift': demo.db.all('tender-job-schedule-shifts')[0],
  });
  const order = await store.find('material-purchase-order', '1', { include: 'releases' });
  const draft = new OrderDraft(app, { order, brokerId: '1' });
  const site = draft.validations.attr('materialSiteId');
  expect(site.warningMessages).toEqual([]);

  draft.setSupplier(order.materialSupplierId, '999');
  expect(site.warningMessages).toEqual([expect.stringMatching(/^Already on shifts: \d/)]);
});

test('a number that is listed twice makes two releases, and a list that is pasted again adds only those that are missing', async () => {
  const { app, demo, store } = await startSession({ as: 'planner' });
  const order = await store.find('material-purchase-order', '1', { include: INCLUDES });
  const before = order.releases.length;
  const paste = async () => {
    const draft = new OrderDraft(app, { order, brokerId: '1' });
    draft.selectedFlow = 'releases';
    draft.isTokensOnly = false;
    draft.releaseQuantity = 20;
    draft.releaseNumbers = 'A-1\r\nA-2 \nA-2\nA-3\n\n';
    await new Tries().run(() => spawn(app, () => draft.save()));
    return order.releases.slice(before).map(({ externalReleaseNumber }) => externalReleaseNumber);
  };

  const creation = { method: 'POST', path: '/v1/material-purchase-order-releases', times: 1 };
  demo.faults.add({ ...creation, status: 422 });
  // The server has the last one, but its response is lost.
  demo.faults.add({ ...creation, after: 2, drop: 'response' });
  expect(await paste()).toEqual(['A-2', 'A-2', 'A-3']);
  expect(await paste()).toEqual(['A-2', 'A-2', 'A-3', 'A-1']);
  expect(await paste()).toHaveLength(4);
  expect(flashTexts(app).at(-1)).toMatch(/had all these releases already$/);
});

test('a token that is typed while the supplier is loading stays', async () => {
  const { user, demo, visit } = await startApp({ as: 'supplier', at: '/browse/branches/1' });
  const release = demo.faults.hold({ path: '/v1/material-suppliers/1' });

  await visit('/browse/branches/1/material-suppliers/1/material-purchase-orders');
  await user.type(await screen.findByRole('searchbox', { name: /Token/ }), 'zq77');
  release();

  await screen.findByText('No release has this token');
  expect(screen.getByRole('searchbox', { name: /Token/ })).toHaveValue('zq77');
});
