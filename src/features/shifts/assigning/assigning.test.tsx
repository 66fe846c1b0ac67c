import type { Run } from '@core/tasks/run';
import { spawn } from '@core/tasks/spawn';
import { sleep } from '@core/tasks/waits';
import { Store } from '@data/store/store';
import type { Row, Rows } from '@demo/database/row';
import { driversOf } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { assignDriver } from '@demo/domains/tenders/assignments';
import { addTrailer } from '@demo/domains/vehicles/vehicles.seed';
import { FlashMessages } from '@platform/flash/flash-messages';
import { UiStorage } from '@platform/storage/ui-storage';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { freezeTime, settled } from '@testing/platform-app';
import { startPiece } from '@testing/start-piece';
import { Confirm } from '@ui/overlays/confirm';
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { cancelOffer, cancelShift, ShiftCanceller } from '../cancelling/shift-canceller';
import { TractorSwapDialog } from '../inline-editors/tractor-swap-dialog';
import { AsyncDriverAssigner } from './async-driver-assigner';
import { ChooseDriverDialog, ChooseTrailerDialog } from './choose-dialogs';
import { handOver } from './hand-over';
import { OverlappingShiftsForShift } from './overlapping-shifts-for-shift';

const SHIFTS = '/v1/tender-job-schedule-shifts';

/** Adds a shift on a day without other work in the demo data. */
function plannedShift(db: Rows, day = 40): Row {
  const plan = addPlan(db.get('job-sites', 1), { 'start-on': db.calendar.day(day) });

  return db.add('job-schedule-shifts', {
    job: plan.one('zombie-job'),
    'start-at': db.calendar.at(day, '10:00'),
    'end-at': db.calendar.at(day, '14:00'),
    'trailer-classification': plan.one('trailer-classifications'),
  });
}

async function start() {
  const piece = await startPiece({ as: 'planner' });
  const { db } = piece.demo;
  const trucker = db.get('truckers', 1);
  const store = piece.app.use(Store);

  return {
    ...piece,
    db,
    store,
    trucker,
    drivers: driversOf(trucker) as [Row, Row, Row],
    offer: (day?: number, status: 'offered' | 'accepted' = 'accepted') =>
      addTender([plannedShift(db, day)], { seller: trucker, status })[0] as Row,
    load: ({ id }: Row) =>
      store.find('tender-job-schedule-shift', id, { include: 'trailer,tractor,tender.seller', reload: true }),
  };
}

const row = (driver: Row) => screen.queryByRole('button', { name: new RegExp(driver.text('name')) });

test('a driver is free for the evening after a night shift, but not after a shift of the same day, and a suggested trailer is saved with the driver', async () => {
  const {
    offer,
    load,
    drivers: [busy, free],
    trucker,
    show,
    user,
    app,
    db,
  } = await start();
  const [shift, sameDay, nextDay, lastNight] = [offer(), offer(), offer(41), offer(39)];
  shift.one('job-schedule-shift')?.set({ 'start-at': db.calendar.at(40, '16:00'), 'end-at': null });
  const night = { 'start-at': db.calendar.at(39, '18:00'), 'end-at': db.calendar.at(40, '05:00') };
  lastNight.one('job-schedule-shift')?.set(night);
  assignDriver(lastNight, free);
  const morning = { 'start-at': db.calendar.at(40, '01:00'), 'end-at': db.calendar.at(40, '05:00') };
  sameDay.one('job-schedule-shift')?.set(morning);
  const trailer = addTrailer(trucker, shift.one('lineup-trailer-classification'));
  shift.set({ 'seller-operations-contact-draft': busy, 'trailer-draft': trailer });
  assignDriver(sameDay, busy);
  assignDriver(nextDay.set({ trailer }), free);
  await app.use(OverlappingShiftsForShift).getAllForOrganization.perform(await load(nextDay));

  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(free)).not.toBeNull());
  expect(row(busy)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Show Busy' }));
  expect(row(busy)?.closest('li')?.textContent).toContain('Busy');

  await user.click(row(free) as HTMLElement);
  await user.click(await screen.findByRole('button', { name: `Trailer ${trailer.text('number')}` }));
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect([shift.one('trucker-shift-set.driver'), shift.one('trailer')]).toEqual([free, trailer]);
  expect([shift.one('seller-operations-contact-draft'), shift.one('trailer-draft')]).toEqual([
    undefined,
    undefined,
  ]);
});

test('a trailer needs no rest after a night shift, unlike its driver', async () => {
  const { offer, load, trucker, show, db } = await start();
  const [shift, lastNight] = [offer(), offer(39)];
  const night = { 'start-at': db.calendar.at(39, '18:00'), 'end-at': db.calendar.at(40, '05:00') };
  lastNight.one('job-schedule-shift')?.set(night);
  const trailer = addTrailer(trucker, shift.one('lineup-trailer-classification'));
  lastNight.set({ trailer });

  show(<ChooseTrailerDialog shift={await load(shift)} onClose={() => {}} />);
  await screen.findByRole('button', { name: new RegExp(`Trailer ${trailer.text('number')}`) });
});

test('whoever is drafted for the same day, or away during the shift, is not offered as free', async () => {
  const { offer, load, drivers, show, user, db } = await start();
  const [shift, other, [drafted, away, early]] = [offer(), offer(), drivers];
  other.set({ 'seller-operations-contact-draft': drafted });
  const absence = (resource: Row, start: string, end: string) =>
    db.add('resource-unavailabilities', {
      resource,
      'start-at': db.calendar.at(40, start),
      'end-at': db.calendar.at(40, end),
      description: 'Dentist',
    });
  absence(away, '13:00', '15:00');
  absence(early, '06:00', '08:00');

  show(<ChooseDriverDialog shift={await load(shift)} onClose={() => {}} />);
  await waitFor(() => expect(row(early)).not.toBeNull());
  expect([row(drafted), row(away)]).toEqual([null, null]);

  await user.click(screen.getByRole('button', { name: 'Show Busy' }));
  expect(row(drafted)?.closest('li')?.textContent).toContain('Drafted 10:00 AM');
  expect(row(away)?.closest('li')?.textContent).toContain('Away: Dentist');
});

test('a trailer is not offered as free while the tractor that pulls it is in the workshop or out of service', async () => {
  const { offer, load, trucker, show, user, db } = await start();
  const shift = offer();
  const truck = (values: object) => {
    const tractor = db.add('tractors', { trucker, 'in-service': true, ...values });
    return addTrailer(trucker, shift.one('lineup-trailer-classification'), tractor);
  };
  const [free, broken, sold] = [truck({}), truck({}), truck({ 'in-service': false })];
  db.add('resource-unavailabilities', {
    resource: broken.one('tractor'),
    'start-at': db.calendar.at(39, '09:00'),
    'end-at': db.calendar.at(41, '17:00'),
    description: 'New clutch',
  });
  const rowOf = (trailer: Row) =>
    screen.queryByRole('button', { name: new RegExp(`^Trailer ${trailer.text('number')}`) });

  show(<ChooseTrailerDialog shift={await load(shift)} onClose={() => {}} />);
  await waitFor(() => expect(rowOf(free)).not.toBeNull());
  expect([rowOf(broken), rowOf(sold)]).toEqual([null, null]);

  await user.click(screen.getByRole('button', { name: 'Show Busy' }));
  expect(rowOf(broken)?.closest('li')).toHaveTextContent('Away: New clutch');
  expect(rowOf(sold)?.closest('li')).toHaveTextContent('Tractor out of service');
});

test('a trailer is free because its driver is on vacation, and whoever takes it reads so beside the driver', async () => {
  const { offer, load, drivers, trucker, show, user, db } = await start();
  const [shift, earlier, [driver]] = [offer(), offer(38), drivers];
  const trailer = addTrailer(trucker, shift.one('lineup-trailer-classification'));
  assignDriver(earlier.set({ trailer }), driver);
  db.add('resource-unavailabilities', {
    resource: driver,
    'start-at': db.calendar.at(39, '00:00'),
    'end-at': db.calendar.at(44, '00:00'),
    description: 'Vacation',
  });

  show(<ChooseTrailerDialog shift={await load(shift)} onClose={() => {}} />);
  const name = new RegExp(`^Trailer ${trailer.text('number')}`);
  await user.click(await screen.findByRole('button', { name }));
  await screen.findByRole('button', { name: `${driver.text('name')} · Away: Vacation` });
});

test('a driver who is suspended from driving is not offered as free', async () => {
  const { offer, load, drivers, show, user } = await start();
  const [suspended, free] = drivers;
  suspended.set({ 'is-suspended-from-driving': true });

  show(<ChooseDriverDialog shift={await load(offer())} onClose={() => {}} />);
  await waitFor(() => expect(row(free)).not.toBeNull());
  expect(row(suspended)).toBeNull();

  await user.click(screen.getByRole('button', { name: 'Show Busy' }));
  expect(row(suspended)?.closest('li')?.textContent).toContain('Suspended from driving');
});

test.each([
  ['is refused', { status: 403 }],
  ['only keeps back who is away', { status: 403, path: '/v1/resource-unav' }],
  ['breaks down', { status: 500 }],
  ['never answers', { until: new Promise(() => {}) }],
])('a driver can be chosen although the server %s when asked what only helps', async (_, fault) => {
  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const { offer, load, drivers, show, demo } = await start();
  const [shift, [driver]] = [offer(), drivers];
  const loaded = await load(shift);
  const asides = ['/v1/resource-unav', 'active-as-of', 'recent_drivers', '/v1/users/'];
  for (const path of asides) demo.faults.add({ method: 'GET', path, ...fault });

  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={loaded} onClose={onClose} />);
  await act(() => vi.advanceTimersByTimeAsync(10_000));
  await waitFor(() => expect(row(driver)).not.toBeNull());
  expect(row(driver)?.closest('li')?.textContent).toContain('Availability unknown');
  fireEvent.click(row(driver) as HTMLElement);
  fireEvent.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBe(driver);
});

test('trailers of every class are listed while it is unknown which may take the shift, and the user is told', async () => {
  const { offer, load, trucker, show, demo, db } = await start();
  const shift = offer();
  const other = db
    .all('trailer-classifications')
    .find((each) => each !== shift.one('lineup-trailer-classification'));
  const trailer = addTrailer(trucker, other);
  const loaded = await load(shift);
  // The dialog names the job.
  await (await (await loaded.load('jobScheduleShift'))?.load('job'))?.load('jobProductionPlan');
  demo.faults.add({ method: 'GET', path: /^\/v1\/(jobs|job-schedule-shifts)\b/, status: 500 });

  show(<ChooseTrailerDialog shift={loaded} onClose={() => {}} />);
  await screen.findByText(/^Which classes of trailer may take this shift could not be loaded/);
  await screen.findByRole('button', { name: new RegExp(`^Trailer ${trailer.text('number')}`) });
});

test('a driver whom a colleague has chosen meanwhile is replaced only by another try', async () => {
  const { offer, load, drivers, show, user, clock } = await start();
  const [shift, [ours, theirs]] = [offer(), drivers];
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(ours)).not.toBeNull());
  shift.set({ 'seller-operations-contact': theirs });
  clock.advance(60_000);

  await user.click(row(ours) as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(new RegExp(`Somebody else has changed this.*“${theirs.text('name')}”`));
  expect(shift.one('seller-operations-contact')).toBe(theirs);

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBe(ours);
});

test('a driver who has got another shift while the dialog was open is booked twice only by another try', async () => {
  const { offer, load, drivers, show, user, clock } = await start();
  const [shift, other, [driver]] = [offer(), offer(), drivers];
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(driver)).not.toBeNull());
  assignDriver(other, driver);
  clock.advance(4000);

  await user.click(row(driver) as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText('This driver has another shift at that time.');
  expect(shift.one('seller-operations-contact')).toBeUndefined();

  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBe(driver);
});

test('a driver whom a colleague has taken off meanwhile can be chosen again', async () => {
  const { offer, load, drivers, show, user } = await start();
  const [shift, [ours, theirs]] = [offer(), drivers];
  shift.set({ 'seller-operations-contact': ours });
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(ours)).not.toBeNull());
  shift.set({ 'seller-operations-contact': theirs });
  await act(() => load(shift));

  await user.click(row(ours) as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/Somebody else has changed this/);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBe(ours);
});

test('a driver who has hauled keeps the shift and its time card, while whoever comes next gets the rest of it', async () => {
  const { offer, load, drivers, show, user, demo, clock } = await start();
  const [shift, [first, next]] = [offer(), drivers];
  assignDriver(shift, first);
  const planned = shift.one('job-schedule-shift') as Row;
  planned.set({ 'expected-material-transaction-count': 5 });
  const trip = demo.db.add('trips', { 'tender-job-schedule-shift': shift });
  demo.db.add('material-transactions', { status: 'submitted', trip });
  const [used, unused] = ['redeemed', 'approved'].map((status) =>
    demo.db.add('material-purchase-order-releases', {
      status,
      'purchase-order': demo.db.all('material-purchase-orders')[0],
      'tender-job-schedule-shift': shift,
    }),
  );
  const hours = { 'start-at': planned.get('start-at'), 'end-at': planned.get('end-at') };
  demo.db.add('time-sheets', { subject: shift.one('trucker-shift-set'), ...hours });
  clock.advance(Date.parse(planned.text('start-at')) + 3_600_000 - clock.now().getTime());

  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} submitAfterSelect onClose={onClose} />);
  await waitFor(() => expect(row(next)).not.toBeNull());
  await user.click(row(next) as HTMLElement);
  await screen.findByText(new RegExp(`^${first.text('name')} has hauled 1 load\\. `));
  expect(screen.queryByText(/time sheet stay/)).toBeNull();
  await user.click(screen.getByRole('button', { name: 'Keep Driver' }));

  await user.click(await screen.findByRole('button', { name: 'Update' }));
  expect(onClose).not.toHaveBeenCalled();
  await user.click(await screen.findByRole('button', { name: 'Split Shift' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());

  const rest = demo.db.all('job-schedule-shift-splits').at(-1)?.one('new-job-schedule-shift') as Row;
  const driverOf = (each: Row) =>
    each.one('accepted-broker-tender-job-schedule-shift.seller-operations-contact');
  expect([planned, rest].map(driverOf)).toEqual([first, next]);
  expect([planned, rest].map((each) => each.get('expected-material-transaction-count'))).toEqual([1, 4]);
  expect(rest.get('end-at')).toBe(planned.get('end-at'));
  const shiftOf = (release: Row | undefined) => release?.one('tender-job-schedule-shift.job-schedule-shift');
  expect([used, unused].map((each) => shiftOf(each)?.id)).toEqual([planned.id, rest.id]);
  const isPaidByCard = (each: Row) =>
    each.one('accepted-broker-tender-job-schedule-shift')?.flag('is-expecting-time-card');
  expect([planned, rest].map(isPaidByCard)).toEqual([true, true]);

  // After the end of the shift nothing is left to split off, so another driver is only a correction.
  clock.advance(24 * 3_600_000);
  const worked = await load(shift);
  const correction = spawn(worked, () => handOver(worked, worked, { sellerOperationsContactId: next.id }));
  const replace = await screen.findByRole('button', { name: 'Replace Driver' });
  expect(screen.queryByText('Split Shift')).toBeNull();
  expect(screen.getByText(/The hours on .*’s time sheet stay/)).toBeInTheDocument();
  await user.click(replace);
  expect(await correction).toBe('replaced');
});

test('no second truck comes for the rest of a shift that a colleague has just handed over', async () => {
  const { offer, load, drivers, app, db, clock } = await start();
  const [row, [first, next]] = [offer(), drivers];
  assignDriver(row, first);
  const planned = row.one('job-schedule-shift')?.set({ 'expected-material-transaction-count': 5 });
  clock.advance(Date.parse(row.text('start-at')) + 2 * 3_600_000 - clock.now().getTime());
  db.add('material-transactions', {
    status: 'submitted',
    trip: db.add('trips', { 'tender-job-schedule-shift': row }),
  });
  const shift = await load(row);

  const splitting = spawn(shift, () => handOver(shift, shift, { sellerOperationsContactId: next.id }));
  await waitFor(() => expect(app.use(Confirm).current).toMatchObject({ confirmLabel: 'Split Shift' }));
  planned?.set({ 'expected-material-transaction-count': 1 });
  app.use(Confirm).current?.answer(true);

  await expect(splitting).rejects.toThrow(/split or changed meanwhile/);
  expect(db.all('job-schedule-shift-splits')).toEqual([]);
});

test('a driver who has only just begun is simply replaced, unless the user would rather split', async () => {
  const { offer, load, drivers, app, demo, clock } = await start();
  const [row, [first, next]] = [offer(), drivers];
  assignDriver(row, first);
  clock.advance(Date.parse(row.text('start-at')) - clock.now().getTime());
  demo.db.add('service-events', {
    'tender-job-schedule-shift': row,
    kind: 'ready_to_work',
    'occurred-at': row.get('start-at'),
  });
  const shift = await load(row);

  const replace = () => spawn(shift, () => handOver(shift, shift, { sellerOperationsContactId: next.id }));
  const replacing = replace();
  await waitFor(() => expect(app.use(Confirm).current).toBeTruthy());
  expect(app.use(Confirm).current).toMatchObject({
    confirmLabel: 'Replace Driver',
    alternativeLabel: 'Split Shift',
  });
  app.use(Confirm).current?.answer(true);
  expect(await replacing).toBe('replaced');

  // Two hours into a shift, the split is proposed even without loads, because hourly work has none.
  clock.advance(2 * 3_600_000);
  const replacingLater = replace();
  await waitFor(() => expect(app.use(Confirm).current).toMatchObject({ confirmLabel: 'Split Shift' }));
  app.use(Confirm).current?.answer(false);
  expect(await replacingLater).toBe('kept');
});

test.each([
  ['whoever takes over from a driver who has just checked in has to check in, too', true],
  ['a truck that was checked in before it had a driver stays so', false],
])('%s', async (_, hadDriver) => {
  const { offer, load, drivers, show, user, demo, clock, networkIdle } = await start();
  const [shift, [first, next]] = [offer(), drivers];
  if (hadDriver) assignDriver(shift, first);
  clock.advance(Date.parse(shift.text('start-at')) - 1_800_000 - clock.now().getTime());
  demo.db.add('service-events', {
    'tender-job-schedule-shift': shift,
    kind: 'ready_to_work',
    'occurred-at': demo.db.calendar.now,
  });
  clock.advance(60_000);

  show(<ChooseDriverDialog shift={await load(shift)} submitAfterSelect onClose={() => {}} />);
  await waitFor(() => expect(row(next)).not.toBeNull());
  await user.click(row(next) as HTMLElement);
  if (hadDriver) await user.click(await screen.findByRole('button', { name: 'Replace Driver' }));

  await waitFor(() => expect(shift.one('seller-operations-contact')).toBe(next));
  await networkIdle();
  expect(shift.many('service-events')).toHaveLength(hadDriver ? 0 : 1);
});

test('whoever replaces the driver of a shift under way is told that a colleague has just done so', async () => {
  const { offer, load, drivers, app, clock } = await start();
  const [row, [first, theirs, ours]] = [offer(), drivers];
  assignDriver(row, first);
  clock.advance(Date.parse(row.text('start-at')) - clock.now().getTime());
  const shift = await load(row);
  assignDriver(row, theirs);

  const replace = () => spawn(shift, () => handOver(shift, shift, { sellerOperationsContactId: ours.id }));
  expect([await replace(), flashTexts(app)]).toEqual([
    'kept',
    ['Somebody else has changed the driver of this shift meanwhile.'],
  ]);
  expect(await replace()).toBe('replaced');

  // The save of this driver got no response, so the user tries again.
  assignDriver(row, ours);
  expect(await replace()).toBe('replaced');
});

test('a driver who has refused the shift is marked in the list of its possible drivers', async () => {
  const { offer, load, drivers, show, db } = await start();
  const [shift, other] = [offer(), offer(41)];
  const [refuser, another] = drivers;
  db.add('driver-assignment-refusals', { 'tender-job-schedule-shift': shift, driver: refuser });
  db.add('driver-assignment-refusals', { 'tender-job-schedule-shift': other, driver: another });

  show(<ChooseDriverDialog shift={await load(shift)} onClose={vi.fn<() => void>()} />);

  const mark = await screen.findByText('Refused this shift');
  expect(mark.closest('li')?.textContent).toContain(refuser.text('name'));
});

test('a driver who has refused a shift right before its start is replaced at the first try', async () => {
  const { offer, load, drivers, show, user, clock } = await start();
  const [shift, [refusing, next]] = [offer(), drivers];
  assignDriver(shift, refusing);
  clock.advance(Date.parse(shift.text('start-at')) - 3_600_000 - clock.now().getTime());
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(next)).not.toBeNull());
  assignDriver(shift, null);

  await user.click(row(next) as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBe(next);
});

test.each([403, 500])('a driver can be replaced while it is unknown what they did (%i)', async (status) => {
  const { offer, load, drivers, app, demo, clock } = await start();
  const [row, [first, next]] = [offer(), drivers];
  assignDriver(row, first);
  clock.advance(Date.parse(row.text('start-at')) - clock.now().getTime());
  const shift = await load(row);
  demo.faults.add({ method: 'GET', path: SHIFTS, status });

  const replacing = spawn(shift, () => handOver(shift, shift, { sellerOperationsContactId: next.id }));
  await waitFor(() => expect(app.use(Confirm).current?.message).toContain('could not be read'));
  app.use(Confirm).current?.answer(true);
  expect(await replacing).toBe('replaced');
});

test('nobody is put on a shift that the trucker has returned meanwhile', async () => {
  const { offer, load, drivers, app } = await start();
  const row = offer();
  const shift = await load(row);
  row.one('tender')?.set({ status: 'returned' });

  const assign = () =>
    spawn(shift, () => handOver(shift, shift, { sellerOperationsContactId: drivers[0].id }));
  expect([await assign(), flashTexts(app)]).toEqual([
    'kept',
    ['The shift has been returned meanwhile. Nobody was assigned.'],
  ]);
});

test('whoever only types the name of a driver is told that nobody was chosen', async () => {
  const { offer, load, drivers, show, user } = await start();
  const [shift, [driver]] = [offer(), drivers];
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(driver)).not.toBeNull());

  await user.type(screen.getByRole('searchbox'), `${driver.text('name')}{Enter}`);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await screen.findByText(/^Nothing was chosen yet/);
  expect(onClose).not.toHaveBeenCalled();

  await user.click(row(driver) as HTMLElement);
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(shift.one('seller-operations-contact')).toBe(driver));
});

test('whoever only types the name of the driver who has the shift already is done', async () => {
  const { offer, load, drivers, show, user } = await start();
  const [shift, [driver]] = [offer(), drivers];
  assignDriver(shift, driver);
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);

  await user.type(screen.getByRole('searchbox'), driver.text('name'));
  await user.click(screen.getByRole('button', { name: 'Update' }));
  await waitFor(() => expect(onClose).toHaveBeenCalled());
});

test('removing the driver also lets go of one who was picked just before', async () => {
  const { offer, load, drivers, show } = await start();
  const [shift, [driver, other]] = [offer(), drivers];
  shift.set({ 'seller-operations-contact': driver });
  const onClose = vi.fn<() => void>();
  show(<ChooseDriverDialog shift={await load(shift)} onClose={onClose} />);
  await waitFor(() => expect(row(other)).not.toBeNull());

  fireEvent.click(row(other) as HTMLElement);
  fireEvent.click(screen.getByRole('button', { name: 'Remove' }));
  fireEvent.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(onClose).toHaveBeenCalled());
  expect(shift.one('seller-operations-contact')).toBeUndefined();
});

test('the trailers offered are of the tendered class, and a refused one stays off the shift', async () => {
  const { offer, load, trucker, db, show, user, demo } = await start();
  const working = offer();
  const fitting = addTrailer(trucker, working.one('lineup-trailer-classification')).text('number');
  const lowboy = addTrailer(trucker, db.where('trailer-classifications', { abbreviation: 'lowboy' })[0]).text(
    'number',
  );
  const shift = await load(working);
  demo.faults.add({ method: 'PATCH', path: SHIFTS, status: 422, detail: 'It is in the shop.' });

  show(<ChooseTrailerDialog shift={shift} submitAfterSelect onClose={() => {}} />);
  await user.click(await screen.findByRole('button', { name: new RegExp(`Trailer ${fitting}`) }));

  expect(await screen.findByText('It is in the shop.')).toBeTruthy();
  expect(screen.queryByText(`Trailer ${lowboy}`)).toBeNull();
  expect(shift.trailerId).toBeFalsy();
});

test('whoever has work for a new trucker reads where its drivers and trailers are added', async () => {
  const { db, load, show } = await start();
  const seller = db.add('truckers', { 'company-name': 'Bighorn Hauling', broker: 1 });
  const [working] = addTender([plannedShift(db)], { seller, status: 'accepted' });
  const shift = await load(working as Row);

  const { unmount } = show(<ChooseTrailerDialog shift={shift} onClose={() => {}} />);
  await screen.findByText('Add one on the trucker’s page “Trailers”.');
  unmount();

  show(<ChooseDriverDialog shift={shift} onClose={() => {}} />);
  await screen.findByText('Add one on the trucker’s page “Users”.');
});

test("a failed load of the day's shifts is not remembered, and the shift that the request leaves out still counts", async () => {
  const { offer, load, app, demo } = await start();
  const [first, second] = [await load(offer()), await load(offer())];
  const { getAllForOrganization } = app.use(OverlappingShiftsForShift);

  demo.faults.add({ method: 'GET', path: SHIFTS, status: 500, times: 1 });
  await expect(getAllForOrganization.perform(first)).rejects.toBeDefined();
  expect((await getAllForOrganization.perform(first)).map(({ id }) => id)).toEqual([second.id]);

  demo.faults.add({ method: 'GET', path: SHIFTS, status: 500 });
  expect((await getAllForOrganization.perform(second)).map(({ id }) => id)).toEqual([first.id]);
});

test('a driver is busy once a colleague has booked them, and free once that shift is gone', async () => {
  const { offer, load, drivers, app, clock } = await start();
  const [shift, other] = [await load(offer()), offer()];
  const { getAllForOrganization } = app.use(OverlappingShiftsForShift);
  const ask = async () =>
    (await getAllForOrganization.perform(shift)).map(
      ({ sellerOperationsContactId }) => sellerOperationsContactId,
    );
  expect(await ask()).toEqual([null]);

  clock.advance(60_000);
  assignDriver(other, drivers[0]);
  expect(await ask()).toEqual([drivers[0].id]);

  clock.advance(60_000);
  other.remove();
  expect(await ask()).toEqual([]);
});

async function openTractorSwap(day?: number, reloadTrailers?: () => Run<unknown>) {
  const piece = await start();
  const [old, other] = piece.trucker.many('tractors') as [Row, Row];
  const working = piece.offer(day);
  working.set({
    tractor: old,
    trailer: addTrailer(piece.trucker, working.one('lineup-trailer-classification'), old),
  });
  const shift = await piece.load(working);

  const { unmount } = piece.show(<TractorSwapDialog {...{ shift, reloadTrailers }} onClose={() => {}} />);
  await pickOption(piece.user, 'Tractor', new RegExp(`Tractor ${other.text('number')}`));

  return { ...piece, old, other, working, shift, unmount };
}

test('a refused tractor swap leaves the trailer its tractor, and another try moves both', async () => {
  const { old, other, working, shift, user, demo, app } = await openTractorSwap();
  demo.faults.add({ method: 'PATCH', path: '/v1/trailers', status: 422, detail: 'No', times: 1 });
  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await waitFor(() => expect(flashTexts(app)).toEqual(['Unable to change trailer tractor']));
  expect([shift.tractorId, shift.trailer?.tractorId]).toEqual([old.id, old.id]);

  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await waitFor(() => expect(shift.tractorId).toBe(other.id));
  expect(working.one('tractor')).toBe(other);
});

test('a tractor that a colleague has put on the shift meanwhile is not replaced unseen', async () => {
  const { other, trucker, working, user, app, clock } = await openTractorSwap();
  const theirs = trucker.many('tractors')[2];
  working.set({ tractor: theirs });
  working.one('trailer')?.set({ tractor: theirs });
  clock.advance(60_000);

  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await waitFor(() =>
    expect(flashTexts(app)).toEqual(['The shift is now given another tractor. Nothing was changed.']),
  );
  expect(working.one('tractor')).toBe(theirs);

  await user.click(screen.getByRole('button', { name: 'Swap' }));
  await waitFor(() => expect(working.one('tractor')).toBe(other));
});

test('both the trailer and a shift of the past get the tractor although the page is left during the swap', async () => {
  const { other, working, user, demo, unmount } = await openTractorSwap(-3, () => {
    const endedWithItsPage = sleep(0);
    endedWithItsPage.cancel();
    return endedWithItsPage;
  });
  await user.click(screen.getByRole('checkbox', { name: /^Also make it the tractor/ }));
  const release = demo.faults.hold({ method: 'PATCH', path: '/v1/trailers' });
  await user.click(screen.getByRole('button', { name: 'Swap' }));
  unmount();
  release();

  await waitFor(() =>
    expect([working, working.one('trailer')].map((each) => each?.one('tractor'))).toEqual([other, other]),
  );
});

describe('a queued assignment', () => {
  async function queue({ autoAcceptTender = false, hasDriver = true, hasTrailer = false } = {}) {
    freezeTime();
    const piece = await start();
    const offer = piece.offer(40, 'offered');
    const [driver] = piece.drivers;
    const [trailer] = piece.trucker.many('trailers');
    const jobScheduleShiftId = offer.one('job-schedule-shift')?.id ?? '';
    const storage = piece.app.use(UiStorage);

    async function pass(milliseconds = 0) {
      await vi.advanceTimersByTimeAsync(milliseconds);
      for (let turn = 0; turn < 20; turn++) await settled().then(() => vi.advanceTimersByTimeAsync(0));
    }

    piece.app.use(AsyncDriverAssigner).addShiftAssignment({
      jobScheduleShiftId,
      truckerId: piece.trucker.id,
      driverId: hasDriver ? driver.id : null,
      trailerId: hasTrailer ? trailer?.id : null,
      autoAcceptTender,
    });
    await pass();

    const stored = () => storage.get<{ pollingBracketIndex: number }[]>('asyncDriverAssignments');
    return {
      ...piece,
      offer,
      driver,
      trailer,
      storage,
      stored,
      pass,
      assigned: () => offer.one('seller-operations-contact'),
    };
  }

  test.each([true, false])(
    'accepts the tender itself when told to (with a driver: %s)',
    async (hasDriver) => {
      const { offer, assigned, driver, stored } = await queue({ autoAcceptTender: true, hasDriver });
      expect([assigned(), stored()]).toEqual([hasDriver ? driver : undefined, []]);
      expect(offer.one('tender')?.text('status')).toBe('accepted');
    },
  );

  test('outlasts a session that has ended', async () => {
    const { demo, offer, assigned, driver, pass } = await queue();
    offer.one('tender')?.set({ status: 'accepted' });
    demo.faults.add({ method: 'GET', path: '/v1/job-schedule-shifts', status: 401, times: 1 });
    await pass(5000);
    expect(assigned()).toBeUndefined();
    await pass(5000);
    expect(assigned()).toBe(driver);
  });

  test('waits for the acceptance, more patiently from the tenth check on', async () => {
    const { offer, assigned, driver, stored, pass } = await queue();
    for (let check = 2; check <= 10; check++) await pass(5000);
    expect(stored()).toMatchObject([{ pollingBracketIndex: 1 }]);

    offer.one('tender')?.set({ status: 'accepted' });
    await pass(25_000);
    expect(assigned()).toBeUndefined();
    await pass(5000);
    expect([assigned(), stored()]).toEqual([driver, []]);
  });

  test('is dropped when the tender is rejected, and leaves the trucker who gets it next alone', async () => {
    const { db, offer, stored, pass } = await queue();
    offer.one('tender')?.set({ status: 'rejected' });
    const seller = db.get('truckers', 2);
    const [next] = addTender(offer.many('job-schedule-shift'), { seller, status: 'accepted' });
    await pass(5000);
    expect([stored(), next?.one('seller-operations-contact')]).toEqual([[], undefined]);
  });

  test('leaves the trailer that the trucker has chosen', async () => {
    const { demo, trucker, driver, trailer, offer, assigned, pass } = await queue({ hasTrailer: true });
    demo.namesOnlyIncluded = true;
    const own = addTrailer(trucker, offer.one('lineup-trailer-classification'));
    offer.one('tender')?.set({ status: 'accepted' });
    offer.set({ trailer: own });
    await pass(5000);
    expect(trailer).not.toBe(own);
    expect([assigned(), offer.one('trailer')]).toEqual([driver, own]);
  });

  test('is dropped once the trucker has put somebody else on the shift', async () => {
    const { app, drivers, offer, assigned, stored, pass } = await queue();
    offer.one('tender')?.set({ status: 'accepted' });
    assignDriver(offer, drivers[1]);
    await pass(5000);
    expect([assigned(), stored()]).toEqual([drivers[1], []]);
    expect(flashTexts(app)).toEqual([`The trucker has put ${drivers[1].text('name')} on the shift.`]);
    // The notice names the job, because the user may be on any page by then.
    const job = offer.one('job-schedule-shift.job.job-production-plan')?.text('job-name');
    expect(app.use(FlashMessages).queue[0]?.options.label).toContain(`was not assigned: ${job}`);
  });

  test('is dropped once the shift is over, and no trucker has accepted it', async () => {
    const { app, db, offer, stored, pass } = await queue();
    offer.one('job-schedule-shift')?.set({
      'start-at': db.calendar.at(-1, '10:00'),
      'end-at': db.calendar.at(-1, '14:00'),
    });
    await pass(5000);
    expect([stored(), flashTexts(app)]).toEqual([[], ['The shift is over, and no trucker has accepted it.']]);
  });

  test('assigns nobody once another tab has taken it out', async () => {
    const { offer, assigned, storage, pass } = await queue();
    storage.set('asyncDriverAssignments', []);
    offer.one('tender')?.set({ status: 'accepted' });
    await pass(5000);
    expect(assigned()).toBeUndefined();
  });
});

test('what somebody else has queued in this browser waits until they sign in again', async () => {
  const { app, networkIdle } = await start();
  const queued = [{ jobScheduleShiftId: '7', autoAcceptTender: true, userId: 'somebody else' }];
  app.use(UiStorage).set('asyncDriverAssignments', queued);

  await app.use(AsyncDriverAssigner).resumeTask.perform();
  await networkIdle();
  expect(app.use(UiStorage).get('asyncDriverAssignments')).toEqual(queued);
});

test('a shift whose tenders are not loaded is cancelled with them, and only one without any is deleted', async () => {
  const { db, store, app, demo, trucker } = await start();
  const [tendered, untendered] = [plannedShift(db), plannedShift(db)];
  const shift = await store.find('job-schedule-shift', tendered.id);
  const offers = [db.get('brokers', 1), trucker].flatMap((seller) =>
    addTender([tendered], { seller, status: 'accepted' }),
  );
  const cancel = app.use(ShiftCanceller).cancelJobScheduleShiftTask;

  demo.faults.add({ method: 'GET', path: '/v1/job-schedule-shifts', status: 500, detail: 'Down', times: 1 });
  expect([await cancel.perform(shift), flashTexts(app), tendered.get('cancelled-at')]).toEqual([
    false,
    ['Down'],
    null,
  ]);

  expect(await cancel.perform(shift)).toBe(true);
  expect([tendered, ...offers].every((each) => each.get('cancelled-at'))).toBe(true);

  await cancel.perform(await store.find('job-schedule-shift', untendered.id));
  expect(db.find('job-schedule-shifts', untendered.id)).toBeUndefined();
});

test('a shift is cancelled only for the trucker who has it, not for one who refused it before', async () => {
  const { db, store, app, trucker } = await start();
  const planned = plannedShift(db);
  const [refused] = addTender([planned], { seller: db.get('truckers', 2), status: 'offered' });
  refused?.one('tender')?.set({ status: 'rejected' });
  const [working] = addTender([planned], { seller: trucker, status: 'accepted' });

  const shift = await store.find('job-schedule-shift', planned.id);
  expect(await app.use(ShiftCanceller).cancelJobScheduleShiftTask.perform(shift)).toBe(true);
  const cancellations = db.all('tender-job-schedule-shift-cancellations');
  expect(cancellations.map((each) => each.one('tender-job-schedule-shift')?.id)).toEqual([working?.id]);
});

test.each(['tender-job-schedule-shift', 'job-schedule-shift'] as const)(
  'another truck can get the unused release of a cancelled %s',
  async (type) => {
    const { db, store, app, offer } = await start();
    const working = offer();
    const [unused, used] = ['approved', 'redeemed'].map((status) =>
      db.add('material-purchase-order-releases', {
        'purchase-order': 1,
        status,
        'tender-job-schedule-shift': working,
      }),
    );

    if (type === 'job-schedule-shift') {
      const shift = await store.find(type, working.one(type)?.id ?? '');
      await spawn(app, () => cancelShift(shift));
    } else {
      const shift = await store.find(type, working.id);
      await spawn(app, () => cancelOffer(shift));
    }

    expect(unused?.one('tender-job-schedule-shift')?.id).toBeUndefined();
    expect(used?.one('tender-job-schedule-shift')?.id).toBe(working.id);
  },
);

test('a shift that was worked is not cancelled, nor is the order for it', async () => {
  const { db, store, app, trucker } = await start();
  const worked = plannedShift(db);
  const [order, working] = [db.get('brokers', 1), trucker].flatMap((seller) =>
    addTender([worked], { seller, status: 'accepted' }),
  );
  db.add('time-cards', { 'tender-job-schedule-shift': working });

  const shift = await store.find('job-schedule-shift', worked.id);
  expect(await app.use(ShiftCanceller).cancelJobScheduleShiftTask.perform(shift)).toBe(false);
  expect(flashTexts(app)).toEqual([
    'A shift that has a time card cannot be cancelled. Delete the card first.',
  ]);
  expect([worked, order].map((row) => row?.get('cancelled-at'))).toEqual([null, null]);
});
