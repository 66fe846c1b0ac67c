import { PageRefresh } from '@data/polling/page-refresh';
import type { Row, Rows } from '@demo/database/row';
import { DEMO_USERS } from '@demo/demo-users';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { livePlanOf } from '@demo/domains/truck-movements/live-plan';
import { getOfferedTenders } from '@features/shifts/tenders/dispatch-alerts';
import { countOf } from '@lib/text/pluralize';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { LOS_ANGELES } from '@testing/zones';
import { expect, test } from 'vitest';
import { TenderListItem } from './tender-list-item';

const TRUCKER = '/browse/branches/1/truckers/1';

/** Finds the tender for tomorrow's "Evening Patching" with this status. */
function patching(db: Rows, type: string, status: string): Row {
  const [plan] = db.where('job-production-plans', {
    'job-name': 'Evening Patching',
    'start-on': db.calendar.day(1),
  });
  return db.where(type, { job: plan?.one('zombie-job'), status })[0] as Row;
}

test('a trucker answers an open offer; a refused answer stays chosen, with the reason', async () => {
  const { app, user, demo } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const open = () =>
    demo.db.where('broker-tenders', { seller: demo.db.get('truckers', 1), status: 'offered' }).length;
  const before = open();
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  demo.faults.add({
    method: 'POST',
    path: '/v1/tender-acceptances',
    status: 422,
    detail: 'Insurance expired',
    times: 1,
  });

  // A double tap must not accept: the second tap hits "Back" and cancels the first.
  await user.dblClick(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);
  expect(offers.queryByRole('button', { name: 'Yes, Accept' })).toBeNull();

  await user.click(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));
  await offers.findByText('Insurance expired');

  // Meanwhile the dispatcher withdraws one of the two shifts of each offer.
  for (const tender of demo.db.where('broker-tenders', { status: 'offered' }))
    tender.many('tender-job-schedule-shifts')[0]?.set({ 'cancelled-at': demo.db.calendar.now });
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));

  await offers.findByText(`Open offers (${before - 1})`);
  expect(open()).toBe(before - 1);
  expect(flashTexts(app).join()).toContain('1 shift accepted');
});

test('an offer says what the trucks load at the plant, what they deliver there, what dispatch asks for, and that the job is on hold', async () => {
  await startApp({
    as: 'trucker',
    at: `${TRUCKER}/tenders`,
    prepare: ({ db }) => {
      const offer = patching(db, 'broker-tenders', 'offered');
      const plan = offer.one('job.job-production-plan');
      plan?.set({ 'is-on-hold': true });
      offer.one('job')?.set({ 'dispatch-instructions': 'Tarps only' });
      offer.one('tender-job-schedule-shifts.job-schedule-shift')?.set({ 'dispatch-instructions': 'Gate B' });
      const [surface] = plan?.many('job-production-plan-material-types') ?? [];
      db.add('job-production-plan-material-types', {
        'job-production-plan': plan,
        'material-type': db.where('material-types', { name: 'Millings' })[0],
        'material-site': surface?.one('material-site'),
      });
    },
  });
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  const labelOf = (text: RegExp) => offers.getAllByText(text)[0]?.closest('dl')?.firstChild?.textContent;

  expect(labelOf(/^Elgin Asphalt Plant · Millings$/)).toBe('Deliver to');
  expect(labelOf(/^Elgin Asphalt Plant · N50 /)).toBe('Load at');
  for (const text of ['On hold', 'Tarps only', 'Gate B']) expect(offers.getByText(text)).toBeVisible();
});

test('an open offer whose acceptance got no response is accepted by the next try', async () => {
  const { app, user, demo } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  const before = offers.getAllByRole('button', { name: 'Accept' }).length;
  demo.faults.add({ method: 'POST', path: '/v1/tender-acceptances', drop: 'response', times: 1 });

  await user.click(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));
  await offers.findByRole('alert');
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));

  await offers.findByText(`Open offers (${before - 1})`);
  expect(offers.queryByRole('alert')).toBeNull();
  expect(flashTexts(app)).toHaveLength(1);
});

test('a trucker whose acceptance got no response reads that it did arrive, once the offer leaves the list', async () => {
  const { app, user, demo } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  const before = offers.getAllByRole('button', { name: 'Accept' }).length;
  demo.faults.add({ method: 'POST', path: '/v1/tender-acceptances', drop: 'response', times: 1 });

  await user.click(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));
  await offers.findByRole('alert');
  expect(flashTexts(app)).toEqual([]);

  act(() => app.use(PageRefresh).trigger());
  await offers.findByText(`Open offers (${before - 1})`);
  expect(flashTexts(app)).toEqual([expect.stringMatching(/: \d shifts? accepted$/)]);
});

test('a trucker reads that the acceptance did arrive, although the offer left the list before the request failed', async () => {
  const { app, user, demo } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const tender = demo.db.where('broker-tenders', { seller: demo.db.get('truckers', 1), status: 'offered' });
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  let loseResponse = () => {};
  const until = new Promise<void>((resolve) => (loseResponse = resolve));
  demo.faults.add({ method: 'POST', path: '/v1/tender-acceptances', until, drop: true });

  await user.click(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));
  for (const row of tender) row.set({ status: 'accepted' });
  act(() => app.use(PageRefresh).trigger());
  await waitFor(() => expect(screen.queryByRole('region', { name: 'Open offers' })).toBeNull());

  loseResponse();
  await waitFor(() => expect(flashTexts(app)).toEqual([expect.stringMatching(/: \d shifts? accepted$/)]));
});

test('an accepted offer stays accepted although the page is left at once', async () => {
  const { user, demo, visit } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const open = () => demo.db.where('broker-tenders', { status: 'offered' }).length;
  const before = open();
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  await user.click(offers.getAllByRole('button', { name: 'Accept' })[0] as HTMLElement);

  const release = demo.faults.hold({ method: 'GET', path: '/v1/broker-tenders' });
  await user.click(offers.getByRole('button', { name: 'Yes, Accept' }));
  await visit('/browse');
  release();

  await waitFor(() => expect(open()).toBe(before - 1));
});

test('an offer that is withdrawn while its trucker answers is not accepted, and leaves the open ones', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'trucker' });
  const tender = patching(demo.db, 'broker-tenders', 'offered');
  const openBefore = demo.db.where('broker-tenders', {
    seller: tender.one('seller'),
    status: 'offered',
  }).length;
  await visit(`${TRUCKER}/tenders/${tender.id}`);

  await user.click(await screen.findByRole('button', { name: 'Accept Tender' }));
  for (const shift of tender.many('tender-job-schedule-shifts'))
    shift.set({ 'cancelled-at': demo.db.calendar.now });
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Accept Tender' }));

  await screen.findByText('Withdrawn');
  expect(screen.queryByRole('button', { name: 'Accept Tender' })).toBeNull();
  expect(tender.text('status')).toBe('offered');
  expect(flashTexts(app).join()).toContain('now withdrawn');

  await visit(`${TRUCKER}/tenders`);
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  expect(offers.getByText(/^Open offers/)).toHaveTextContent(`(${openBefore - 1})`);
});

test('the list gives the time and the number of the shifts that a tender still has, and says if none is left or the job is on hold', async () => {
  const { show, store, demo } = await startPiece({ as: 'trucker' });
  const { calendar } = demo.db;
  const row = patching(demo.db, 'broker-tenders', 'accepted');
  const [first, ...others] = row.many('tender-job-schedule-shifts');
  first?.one('job-schedule-shift')?.set({ 'start-at': calendar.at(1, '05:00') });
  first?.set({ 'cancelled-at': calendar.now });
  row.one('job.job-production-plan')?.set({ 'is-on-hold': true });

  const include = ['tender-job-schedule-shifts', 'job.job-production-plan'];
  const tender = await store.find('broker-tender', row.id, { include });
  const { container } = show(<TenderListItem tender={tender} />);

  expect(container).toHaveTextContent(countOf(others.length, 'shift'));
  expect(container).not.toHaveTextContent('5:00 AM');
  expect(container).toHaveTextContent('Accepted');
  expect(container).toHaveTextContent('On hold');

  for (const shift of others) shift.set({ 'cancelled-at': calendar.now });
  await tender.reload({ include: 'tender-job-schedule-shifts' });
  await waitFor(() => expect(container).toHaveTextContent('Withdrawn'));
});

test('an offer whose shifts are moved while its trucker answers is accepted only once the new times were seen', async () => {
  const { app, user, demo, visit } = await startApp({ as: 'trucker' });
  const tender = patching(demo.db, 'broker-tenders', 'offered');
  const accept = async () => {
    await user.click(await screen.findByRole('button', { name: 'Accept Tender' }));
    return within(screen.getByRole('dialog')).getByRole('button', { name: 'Accept Tender' });
  };
  await visit(`${TRUCKER}/tenders/${tender.id}`);

  const confirm = await accept();
  for (const shift of tender.many('tender-job-schedule-shifts'))
    shift.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(1, '21:15') });
  await user.click(confirm);

  expect((await screen.findAllByText(/9:15 PM/)).length).toBeGreaterThan(0);
  expect(tender.text('status')).toBe('offered');
  expect(flashTexts(app).join()).toContain('The times of this offer have changed');

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  await user.click(await accept());
  await waitFor(() => expect(tender.text('status')).toBe('accepted'));
});

test('an open offer says that a shift was moved since its trucker has read it', async () => {
  const { app, demo } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const offers = within(await screen.findByRole('region', { name: 'Open offers' }));
  const [shift] = patching(demo.db, 'broker-tenders', 'offered').many('tender-job-schedule-shifts');
  expect(offers.queryByText(/^Moved from/)).toBeNull();

  shift?.one('job-schedule-shift')?.set({ 'start-at': demo.db.calendar.at(1, '21:15') });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await offers.findByText(/9:15 PM/);
  offers.getByText(/^Moved from Thu, Jun 11, 6:/);
});

test('an offer that was answered on its own page has left the open ones before they are read again', async () => {
  const { user, demo, visit } = await startApp({ as: 'trucker', at: `${TRUCKER}/tenders` });
  const tender = patching(demo.db, 'broker-tenders', 'offered');
  const heading = await screen.findByRole('heading', { name: /^Open offers/ });
  const before = Number(/\d+/.exec(heading.textContent)?.[0]);

  await visit(`${TRUCKER}/tenders/${tender.id}`);
  await user.click(await screen.findByRole('button', { name: 'Accept Tender' }));
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Accept Tender' }));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  demo.faults.hold({ method: 'GET', path: '/v1/broker-tenders' });
  await visit(`${TRUCKER}/tenders`);
  await screen.findByRole('heading', { name: `Open offers (${before - 1})` });
});

test.each([
  [
    'shift-start-date=2030-05-14&shift-start-min=2030-01-01&shift-start-max=2030-01-09',
    '2030-05-14',
    '2030-05-14',
  ],
  ['shift-start-min=2030-01-01&shift-start-max=2030-01-09', '2030-01-01', '2030-01-09'],
  ['shift-start-min=2030-01-01', '', ''],
])('the days of %s', async (query, first, last) => {
  const { demo } = await startApp({ at: `/browse/branches/1/customers/1/tenders?${query}` });
  const request = await waitFor(() => {
    const sent = demo.requests.find(({ address }) => address.startsWith('/v1/customer-tenders?'));
    if (!sent) throw new Error('Not asked yet');
    return new URLSearchParams(sent.address.split('?')[1]);
  });

  expect(request.get('filter[start-at-min]') ?? '').toMatch(first ? `${first}T00:00:00` : /^$/);
  expect(request.get('filter[start-at-max]') ?? '').toMatch(last ? `${last}T23:59:59` : /^$/);
});

test('an offer that is accepted while its buyer takes it back is cancelled only at a second try', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const tender = patching(demo.db, 'broker-tenders', 'offered');
  await visit(`/browse/tenders/${tender.id}`);

  await user.click(await screen.findByRole('button', { name: 'Cancel Tender' }));
  await screen.findByRole('textbox', { name: 'Comment' });
  const confirm = within(screen.getByRole('dialog')).getByRole('button', { name: 'Cancel Tender' });
  tender.set({ status: 'accepted' });
  await user.click(confirm);
  await screen.findByText(/This tender is now accepted/);
  expect(tender.text('status')).toBe('accepted');

  await user.click(confirm);
  await waitFor(() => expect(tender.text('status')).toBe('cancelled'));
});

test('a tender whose cancellation got no response does not ask to be cancelled again', async () => {
  const { user, demo, visit } = await startApp({ as: 'operations' });
  const tender = patching(demo.db, 'broker-tenders', 'offered');
  await visit(`/browse/tenders/${tender.id}`);
  demo.faults.add({ method: 'POST', path: '/v1/tender-cancellations', drop: 'response', times: 1 });

  await user.click(await screen.findByRole('button', { name: 'Cancel Tender' }));
  await screen.findByRole('textbox', { name: 'Comment' });
  const confirm = within(screen.getByRole('dialog')).getByRole('button', { name: 'Cancel Tender' });
  await user.click(confirm);
  await screen.findByText(/could not be reached/);
  expect(tender.text('status')).toBe('cancelled');

  await user.click(confirm);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
});

test('before a tender can be cancelled, its own drivers are named who have checked in', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner' });
  const { db } = demo;
  const tender = patching(db, 'broker-tenders', 'accepted');
  const [shift, given] = tender.many('tender-job-schedule-shifts');
  const theirs = db.add('tender-job-schedule-shifts', {
    tender: db.all('broker-tenders').find((other) => other !== tender),
    'job-schedule-shift': given?.one('job-schedule-shift'),
    'seller-operations-contact': 1,
  });
  given?.set({ 'cancelled-at': db.calendar.now });
  for (const checkedIn of [shift, theirs])
    db.add('service-events', { kind: 'ready_to_work', 'tender-job-schedule-shift': checkedIn });
  await visit(`${TRUCKER}/tenders/${tender.id}`);
  const release = demo.faults.hold({ path: '/v1/job-schedule-shifts' });

  await user.click(await screen.findByRole('button', { name: 'Cancel Tender' }));
  expect(screen.queryByRole('textbox', { name: 'Comment' })).toBeNull();
  release();
  const names = (await screen.findByText(/At work: /)).textContent;
  expect(names).toContain(shift?.one('seller-operations-contact')?.text('name'));
  expect(names).not.toContain(theirs.one('seller-operations-contact')?.text('name'));
});

test("a bare id leads to the trucker's page, where a return needs a reason and frees the drivers and releases", async () => {
  const { user, demo, visit, router } = await startApp({ as: 'trucker' });
  const tender = patching(demo.db, 'broker-tenders', 'accepted');
  const release = demo.db.add('material-purchase-order-releases', {
    'purchase-order': 1,
    status: 'approved',
    'tender-job-schedule-shift': tender.one('tender-job-schedule-shifts'),
  });
  await visit(`/browse/tenders/${tender.id}`);

  await user.click(await screen.findByRole('button', { name: 'Return Tender' }));
  expect(router.current?.address).toBe(`${TRUCKER}/tenders/${tender.id}`);
  expect(screen.queryByText('Cancel Tender')).toBeNull();

  await screen.findByRole('textbox', { name: 'Comment' });
  const dialog = within(screen.getByRole('dialog'));
  expect(dialog.getByText(/^All \d+ shifts of this tender go with it/)).toBeVisible();
  await user.click(dialog.getByRole('button', { name: 'Return Tender' }));
  expect(tender.text('status')).toBe('accepted');
  await user.type(dialog.getByRole('textbox'), 'Two trucks are down');
  await user.click(dialog.getByRole('button', { name: 'Return Tender' }));

  await screen.findByText('Two trucks are down', { ignore: 'textarea' });
  expect(tender.many('tender-job-schedule-shifts.seller-operations-contact')).toEqual([]);
  await waitFor(() => expect(release.one('tender-job-schedule-shift')?.id).toBeUndefined());
});

test('whoever is offered work reads that it is on hold', async () => {
  const { demo, visit } = await startApp({ as: 'trucker', at: TRUCKER });
  const offer = patching(demo.db, 'broker-tenders', 'offered');
  offer.one('job.job-production-plan')?.set({ 'is-on-hold': true, 'on-hold-comment': 'Rain until noon' });

  await visit(`${TRUCKER}/tenders/${offer.id}`);
  await screen.findByText('Rain until noon');
});

test('the open page of an accepted offer does not go on calling for a driver who has checked in', async () => {
  const { app, demo, visit } = await startApp({ as: 'trucker' });
  const shift = livePlanOf(demo.db).one('job-schedule-shifts.accepted-broker-tender-job-schedule-shift');
  for (const event of shift?.many('service-events') ?? []) event.remove();
  await visit(`${TRUCKER}/tenders/${shift?.one('tender')?.id}`);
  await screen.findByText('Not checked in');

  demo.db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': demo.db.calendar.now,
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await waitFor(() => expect(screen.queryByText('Not checked in')).toBeNull());
});

test('an accepted offer leads on to its day until every shift has a driver', async () => {
  const { user, demo, visit, router } = await startApp({ as: 'trucker' });
  const tender = patching(demo.db, 'broker-tenders', 'accepted');
  const [open, ...others] = tender.many('tender-job-schedule-shifts');
  for (const shift of others) assignDriver(shift, demo.db.get('users', DEMO_USERS.driver.id));
  assignDriver(open as Row, null);
  await visit(`${TRUCKER}/tenders/${tender.id}`);

  await user.click(await screen.findByRole('link', { name: 'Assign Drivers' }));
  await waitFor(() =>
    expect(router.current?.address).toBe(`${TRUCKER}/shifts/management?date=${demo.db.calendar.day(1)}`),
  );

  assignDriver(open as Row, demo.db.get('users', DEMO_USERS.driver.id));
  await visit(`${TRUCKER}/tenders/${tender.id}`);
  await screen.findByRole('button', { name: 'Return Tender' });
  await waitFor(() => expect(screen.queryByRole('link', { name: 'Assign Drivers' })).toBeNull());
});

test("cancelling a trucker's shift sends the flag, and goes to the trucker's tender, unless it has a time card by now", async () => {
  const { user, demo, visit, router, app } = await startApp({ as: 'planner' });
  const tender = patching(demo.db, 'broker-tenders', 'accepted');
  const shift = tender.one('tender-job-schedule-shifts') as Row;
  await visit(`${TRUCKER}/shifts/${shift.id}`);

  await screen.findByText('Assignment');
  await user.click(screen.getByRole('button', { name: /More/ }));
  await user.click(await screen.findByRole('menuitem', { name: 'Cancel Shift' }));
  await user.click(await screen.findByRole('checkbox', { name: 'Do not notify the trucker' }));
  const card = demo.db.add('time-cards', { 'tender-job-schedule-shift': shift });
  await user.click(screen.getByRole('button', { name: 'Cancel Shift' }));
  await screen.findByText(/^A shift that has a time card/);
  card.remove();
  demo.faults.add({ path: `/v1/tender-job-schedule-shifts/${shift.id}/time-cards`, status: 403 });
  await user.click(screen.getByRole('button', { name: 'Cancel Shift' }));

  await waitFor(() => expect(router.current?.address).toBe(`${TRUCKER}/tenders/${tender.id}`));
  expect(flashTexts(app)).toContain('The shift has been cancelled.');
  expect(
    demo.db.all('tender-job-schedule-shift-cancellations').at(-1)?.flag('skip-trucker-notifications'),
  ).toBe(true);
  expect(shift.get('cancelled-at')).toBeTruthy();
});

test('a driver who refuses a shift is taken off it', async () => {
  const { user, demo, visit, app } = await startApp({ as: 'driver' });
  const shift = patching(demo.db, 'broker-tenders', 'accepted')
    .many('tender-job-schedule-shifts')
    .at(-1) as Row;
  assignDriver(shift, demo.db.get('users', DEMO_USERS.driver.id));
  await visit(`${TRUCKER}/shifts/${shift.id}`);

  await user.click(await screen.findByRole('button', { name: 'Refuse' }));
  await user.type(screen.getByRole('textbox', { name: 'Reason' }), 'Dentist');
  await user.click(screen.getByRole('button', { name: 'Refuse Shift' }));

  await waitFor(() => expect(flashTexts(app)).toEqual(['The driver assignment was successfully refused.']));
  expect([shift.one('seller-operations-contact'), shift.one('trucker-shift-set')]).toEqual([
    undefined,
    undefined,
  ]);
});

test('an offer for 23:30 counts for that day in its own zone', () => {
  const tenders = [
    { status: 'offered', startAt: new Date('2030-05-15T06:30Z'), timeZoneId: LOS_ANGELES },
  ] as const;
  expect(['2030-05-14', '2030-05-15'].map((day) => getOfferedTenders(tenders, day).length)).toEqual([1, 0]);
});
