import type { Row } from '@demo/database/row';
import { addWorkingShift } from '@demo/domains/shifts/add-working-shift';
import { BrowserGeolocation } from '@platform/geolocation/browser-geolocation';
import { IdleDetector } from '@platform/idle/idle-detector';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { type AppOptions, startApp } from '@testing/start-app';
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => vi.useRealTimers());

/** Opens the page of a new shift that starts in `minutes`. */
async function openShift(as: AppOptions['as'], minutes: number, prepare?: (shift: Row) => void) {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });

  const started = await startApp({ as });
  const { db } = started.demo;
  const { shift, customerShift } = addWorkingShift(db, db.calendar.minutesAfter(minutes));
  prepare?.(shift);

  await started.visit(
    as === 'customer'
      ? `/browse/branches/1/customers/1/shifts/${customerShift.id}`
      : `/browse/branches/1/truckers/1/shifts/${shift.id}`,
  );
  await screen.findByRole('heading', { name: 'Arrival' });

  const click = async (name: string | RegExp, role = 'button') =>
    started.user.click(await screen.findByRole(role, { name }));
  const submit = (name: string) =>
    started.user.click(within(screen.getByRole('dialog')).getByRole('button', { name }));

  return { ...started, shift, customerShift, click, submit };
}

test('a driver acknowledges and estimates the arrival, but cannot check in three hours early', async () => {
  const { shift, click, submit } = await openShift('driver', 180);

  await click('Acknowledge');
  await waitFor(() => expect(screen.queryByRole('button', { name: 'Acknowledge' })).toBeNull());
  expect(shift.one('current-driver-assignment-acknowledgements.driver')?.id).toBe('5');
  expect(screen.queryByRole('button', { name: 'Check In' })).toBeNull();

  await click('Estimate Arrival');
  await click('Not sure yet', 'checkbox');
  await submit('Send');

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(screen.getByText('Not sure yet')).toBeVisible();
  expect(shift.one('expected-time-of-arrivals')?.get('expected-at')).toBeNull();
});

test("a driver reads the job's instructions on the shift's page", async () => {
  await openShift('driver', 180, (shift) =>
    shift.one('job-schedule-shift.job')?.set({ 'dispatch-instructions': 'The west gate is locked.' }),
  );

  await screen.findByText('The west gate is locked.');
});

test('a driver who has the page open reads what the office writes to the plan', async () => {
  const { app, demo, shift } = await openShift('driver', 180);

  demo.db.add('job-production-plan-broadcast-messages', {
    'job-production-plan': shift.one('job-schedule-shift.job.job-production-plan'),
    message: 'Load at the north plant.',
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText('Load at the north plant.');
});

test('a driver who has the page open sees the first release that dispatch gives to the shift', async () => {
  const { demo, shift } = await openShift('driver', 180);
  const release = demo.db.get('material-purchase-order-releases', 1);

  release.set({ 'tender-job-schedule-shift': shift });
  shift.set({ 'updated-at': demo.db.calendar.minutesAfter(1) });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  await screen.findByText(release.text('token'));
});

test('whoever waits for a truck reads on the open page where it has been since', async () => {
  const { app, demo, shift, click } = await openShift('driver', -60);
  await click('Site Events');
  await screen.findByText('The truck has not been at a site yet');

  demo.db.add('site-events', {
    'tender-job-schedule-shift': shift,
    'event-type': 'arrive_site',
    'event-site': demo.db.get('material-sites', 1),
    'event-at': demo.db.calendar.now,
  });
  act(() => void (app.use(IdleDetector).returnCount += 1));
  await screen.findByText(`Arrived at ${demo.db.get('material-sites', 1).text('name')}`);
});

test('a refused check-in keeps its form, and the second try records one check-in with the position', async () => {
  const { app, demo, shift, click, submit } = await openShift('driver', 30);
  const browser = app.use(BrowserGeolocation);
  vi.spyOn(browser, 'isAvailable', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'isSecure', 'get').mockReturnValue(true);
  vi.spyOn(browser, 'permissionState').mockResolvedValue('granted');
  vi.spyOn(browser, 'getCurrent').mockResolvedValue({ latitude: 41.5, longitude: -88.25 });
  demo.faults.add({
    method: 'POST',
    path: '/v1/service-events',
    status: 422,
    detail: 'Too far away',
    times: 1,
  });

  await click('Check In');
  await submit('Check In');
  expect(await screen.findByText('Too far away')).toBeVisible();

  await vi.advanceTimersByTimeAsync(1000);
  await submit('Check In');
  expect(await screen.findByText('Checked in')).toBeVisible();
  expect(shift.many('service-events').map((event) => event.text('occurred-latitude'))).toEqual(['41.5']);
});

test('without a position the driver is warned, and still checks in', async () => {
  const { app, shift, click, submit } = await openShift('driver', -5);
  vi.spyOn(app.use(BrowserGeolocation), 'isAvailable', 'get').mockReturnValue(false);

  await click('Check In');
  await submit('Check In');

  expect(await screen.findByText('Late')).toBeVisible();
  expect(flashTexts(app)).toEqual(['Not able to obtain your current location.']);
  expect(shift.one('ready-to-work')?.text('occurred-latitude')).toBe('');
});

test('a shift that expects no time card is not short of one', async () => {
  const { shift, visit } = await openShift('planner', -20 * 60);
  const tone = () => screen.queryByText('No time card')?.closest('[data-tone]')?.getAttribute('data-tone');

  for (const [isExpecting, expected] of [
    [true, 'orange'],
    [false, 'grey'],
  ] as const) {
    shift.set({ 'is-expecting-time-card': isExpecting });
    await visit('/about');
    await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);
    await waitFor(() => expect(tone()).toBe(expected));
  }
});

test('a requisition that closes with errors shows them and no success; the next one brings the time card', async () => {
  const { app, demo, shift, click } = await openShift('planner', -600);

  async function requisition() {
    await click('Requisition Time Card');
    await screen.findByText('Working');
    demo.finishWork();
    await vi.advanceTimersByTimeAsync(5000);
  }

  await requisition();
  expect(await screen.findByText('The driver has not checked in')).toBeVisible();
  expect(flashTexts(app)).toEqual([]);

  demo.db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': shift.get('start-at'),
  });
  await requisition();
  expect(await screen.findByText('Card not submitted')).toBeVisible();
  expect(shift.many('time-cards.service-type-unit-of-measure-quantities')).not.toEqual([]);
});

test("a customer's feedback goes to the working shift, with the reason's rating, and the driver sees it as plain text", async () => {
  const { user, store, demo, shift, click, visit } = await openShift('customer', -600);
  // The catalogue has more reasons than the server returns at once.
  demo.pageCap = { rows: 3 };

  await click('Give Feedback', 'link');
  await screen.findByRole('radio', { name: 'Driver took an unplanned break' });
  expect(screen.queryByRole('radio', { name: 'Driver checked in late' })).toBeNull();

  await click('Equipment', 'radio');
  await click('Tarp was missing or torn', 'radio');
  await user.type(screen.getByRole('textbox', { name: 'Note' }), '<b>Torn</b>');
  await click('Create');

  await screen.findByRole('heading', { name: 'Arrival' });
  const feedback = shift.one('shift-feedbacks');
  expect(feedback?.get('rating')).toBe(2);
  expect(feedback?.one('created-by')?.id).toBe('3');

  await click('Give Feedback', 'link');
  await click('Driver took an unplanned break', 'radio');
  await visit('/browse/users/5/feedback');

  expect(await screen.findByText('<b>Torn</b>')).toBeVisible();
  expect(store.peekAll('shift-feedback.form.shift-feedback').filter(({ isNew }) => isNew)).toEqual([]);
});

test('the page soon names the driver who has taken over, for whom feedback then counts', async () => {
  const { demo, shift, click } = await openShift('customer', -600);
  const driver = demo.db.get('users', 6);
  expect(screen.queryByText(driver.text('name'))).toBeNull();

  shift.set({ 'seller-operations-contact': driver });
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  await screen.findByText(driver.text('name'));

  await click('Give Feedback', 'link');
  await screen.findByRole('heading', { name: 'Give Feedback' });
  expect(await screen.findByText(driver.text('name'))).toBeVisible();
});

test('love is sent after its countdown, and a second click opens it rather than sending more', async () => {
  const { app, shift, click } = await openShift('customer', -600);

  await waitFor(() => expect(screen.getByRole('button', { name: 'Love' })).toBeEnabled());
  await click('Love');
  expect(shift.many('shift-feedbacks')).toEqual([]);
  await vi.advanceTimersByTimeAsync(3000);

  await click('Loved');
  expect(await screen.findByRole('heading', { name: /outstanding professionalism/ })).toBeVisible();
  expect(flashTexts(app)).toEqual(['Feedback sent to Dale Kowalczyk']);
  expect(shift.many('shift-feedbacks')).toHaveLength(1);
});

test('a love whose response was lost counts as sent', async () => {
  const { demo, shift, click } = await openShift('customer', -600);
  demo.faults.add({ method: 'POST', path: '/v1/shift-feedbacks', drop: 'response', times: 1 });

  await waitFor(() => expect(screen.getByRole('button', { name: 'Love' })).toBeEnabled());
  await click('Love');
  await vi.advanceTimersByTimeAsync(3000);
  await screen.findByRole('button', { name: 'Loved' });
  expect(shift.many('shift-feedbacks')).toHaveLength(1);
});

test('a refused change of who may enter tickets leaves the shift as it was, and says why', async () => {
  const { demo, shift, click } = await openShift('planner', 60);
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Tickets are closed', times: 1 });

  await click('Settings');
  await click('Edit Trucker may enter tickets');
  await click('Yes', 'radio');
  await click('Save');
  expect(await screen.findByText('Tickets are closed')).toBeVisible();

  await click('Cancel');
  const setting = screen.getByText('Trucker may enter tickets').closest('dl');
  expect(within(setting as HTMLElement).getByText('No')).toBeVisible();
  expect(shift.flag('trucker-can-create-material-transactions')).toBe(false);
});

test('a trucker enters tickets only while the office lets them', async () => {
  const { shift, visit } = await openShift('trucker', -60);
  await screen.findByText('No tickets yet');
  expect(screen.queryByText('New Ticket')).toBeNull();

  shift.set({ 'trucker-can-create-material-transactions': true });
  await visit('/about');
  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);
  await screen.findByRole('button', { name: 'New Ticket' });
});

test('a shift that begins to expect tickets tells the driver so', async () => {
  const { shift, click } = await openShift('planner', 60, (row) => {
    row.set({ 'is-expecting-material-transactions': false });
  });

  await click('Settings');
  await click('Edit Tickets expected');
  await click('Yes', 'radio');
  await click('Save');

  const message = 'Enter a ticket for every load of this shift.';
  expect(await screen.findByText(message, { selector: '[data-tone] *' })).toBeVisible();
  expect(shift.text('expecting-material-transactions-message')).toBe(message);
});

test('a customer sees how to call the driver only where the branch wants that', async () => {
  const { demo, visit, customerShift } = await openShift('customer', 60);
  const number = () => screen.queryByRole('link', { name: /555/ });
  expect(number()).toBeNull();

  demo.db.get('brokers', 1).set({ 'can-customers-see-driver-contact-information': true });
  await visit('/browse/branches/1');
  await visit(`/browse/branches/1/customers/1/shifts/${customerShift.id}`);
  await waitFor(() => expect(number()).toBeVisible());
});

test("the driver's membership is the one with the shift's trucker", async () => {
  const { store, demo, visit, shift } = await openShift('planner', 60);
  const other = demo.db.add('trucker-memberships', {
    user: 9,
    organization: 'Trucker|2',
    'external-employee-id': 'OTHER',
  });
  demo.db.add('trucker-memberships', { user: 9, organization: 'Trucker|1', 'external-employee-id': 'OURS' });
  await store.find('trucker-membership', other.id, { include: 'user,organization' });

  shift.set({ 'seller-operations-contact': 9 });
  await visit('/browse/branches/1');
  await visit(`/browse/branches/1/truckers/1/shifts/${shift.id}`);

  expect(await screen.findByText('Employee OURS')).toBeVisible();
});

test('a shift says that its driver is away by then, and its trailer out of service', async () => {
  await openShift('trucker', 60, (shift) => {
    shift.set({ trailer: shift.db.where('trailers', { trucker: 1 })[0]?.set({ 'in-service': false }) });
    shift.db.add('resource-unavailabilities', {
      resource: shift.one('seller-operations-contact'),
      'start-at': shift.db.calendar.now,
      'end-at': shift.db.calendar.minutesAfter(120),
      description: 'Dentist',
    });
  });
  await screen.findByText('Away until 12:00 PM CDT: Dentist');
  screen.getByText('Out of service');
});

test("an old link to a trucker's feedback opens it in the monitor", async () => {
  const { router } = await startApp({ at: '/browse/branches/1/truckers/1/feedback/1' });

  expect(router.current?.address).toBe('/browse/branches/1/truckers/1/monitor/trucker-management/feedback/1');
});
