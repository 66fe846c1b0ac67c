import { PageRefresh } from '@data/polling/page-refresh';
import type { Row } from '@demo/database/row';
import { driversOf } from '@demo/domains/people/members';
import { addPlan } from '@demo/domains/plans/add-plan';
import { addTender } from '@demo/domains/tenders/add-tender';
import { cleanup, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { ReleasesCard } from '../releases/releases-card';
import { PlanLineupShifts } from './plan-lineup-shifts';

const CLASS = 'trailer-classification';
const truckerOf = (shift: Row) => shift.one('lineup-job-schedule-shift.trucker');
const isUntendered = (shift: Row) => !shift.one('tender-job-schedule-shifts');
const hasOffer = (shift: Row) =>
  shift
    .many('tender-job-schedule-shifts.tender')
    .some((tender) => tender.is('broker-tenders') && ['offered', 'accepted'].includes(tender.text('status')));
const isAccepted = (shift: Row) => !!shift.one('accepted-broker-tender-job-schedule-shift');

/** Shows a plan of tomorrow's lineups that has shifts of the wanted kind. */
async function start(isWanted: (shift: Row) => boolean, prepare?: (plan: Row) => void) {
  const piece = await startPiece({ as: 'operations' });
  const { db } = piece.demo;
  const plan = db
    .all('lineup-job-production-plans')
    .flatMap((entry) => entry.many('job-production-plan'))
    .find(
      (each) =>
        each.text('start-on') === db.calendar.day(1) &&
        each.many('job-schedule-shifts').filter(isWanted).length > 1,
    );
  if (!plan) throw new Error('No such plan is lined up');

  const shifts = plan.many('job-schedule-shifts').filter((shift) => !shift.get('cancelled-at'));
  shifts.sort((one, other) => one.text('start-at').localeCompare(other.text('start-at')));
  const startAt = new Date(plan.text('start-at'));
  prepare?.(plan);

  piece.show(
    <>
      <PlanLineupShifts planId={plan.id} branchId="1" />
      <ReleasesCard
        branchId="1"
        customerId={plan.one('customer')?.id}
        window={{ startAtMin: startAt, startAtMax: startAt }}
      />
    </>,
  );
  const list = await screen.findByRole('list', { name: 'Shifts' });
  const rows = () => within(list).getAllByRole('listitem', { hidden: true });
  const click = async (name: string | RegExp, role = 'button') =>
    piece.user.click(await screen.findByRole(role, { name }));

  async function choose(shift: Row | undefined, item: string) {
    const row = rows()[shifts.findIndex((each) => each === shift)];
    await piece.user.click(within(row ?? list).getByRole('button', { name: 'More actions' }));
    await click(item, 'menuitem');
  }

  return { ...piece, db, plan, shifts, wanted: shifts.filter(isWanted), rows, click, choose };
}

test('a driver who is named for a shift before its trucker accepts is known to be away, or named for another one', async () => {
  const { db, user, wanted, choose } = await start((shift) => !!truckerOf(shift) && !isAccepted(shift));
  const [shift] = wanted;
  const [driver] = driversOf(truckerOf(shift as Row) as Row);
  db.add('resource-unavailabilities', {
    resource: driver,
    'start-at': shift?.get('start-at'),
    'end-at': shift?.get('end-at'),
    description: 'Dentist',
  });
  const other = addPlan(db.get('job-sites', 1)).one('zombie-job');
  const theirs = db.add('job-schedule-shifts', { job: other, 'start-at': shift?.get('start-at') });
  db.add('lineup-job-schedule-shifts', { 'job-schedule-shift': theirs, driver });

  await choose(shift, 'Choose Driver');
  await pickOption(user, 'Driver', new RegExp(driver?.text('name') ?? ''));
  await screen.findByText(/^Away: Dentist.*Drafted/);
});

test('a driver who is not with the trucker is marked where he was named ahead, until he joins it', async () => {
  const { app, clock, db } = await start(
    (shift) => !!truckerOf(shift) && !isAccepted(shift),
    (plan) => {
      const named = plan
        .many('job-schedule-shifts')
        .filter((shift) => truckerOf(shift) && !isAccepted(shift));
      const [leaver, stayer] = named.map((shift) => shift.one('lineup-job-schedule-shift'));
      leaver?.set({ driver: plan.db.add('users', { name: 'Lee Former' }) });
      stayer?.set({ driver: driversOf(stayer.one('trucker') as Row)[0] });
    },
  );
  await screen.findByText('Driver no longer active');
  expect(screen.getAllByText('Driver no longer active')).toHaveLength(1);

  const [user] = db.where('users', { name: 'Lee Former' });
  const [linedUp] = db.where('lineup-job-schedule-shifts', { driver: user });
  db.add('trucker-memberships', { organization: linedUp?.one('trucker'), user, kind: 'operations' });
  clock.advance(6 * 60_000);
  app.use(PageRefresh).trigger();
  await waitFor(() => expect(screen.queryByText('Driver no longer active')).toBeNull());
});

test('a shift that its driver has acknowledged says so', async () => {
  const { rows, shifts, wanted } = await start(isAccepted, (plan) => {
    const [working] = plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift');
    const [driver] = driversOf(working?.one('broker-tender.seller') as Row);
    working?.set({ 'seller-operations-contact': driver });
    plan.db.add('driver-assignment-acknowledgements', { 'tender-job-schedule-shift': working, driver });
  });

  const marked = await screen.findByText('Acknowledged');
  expect(wanted).toContain(shifts[rows().findIndex((row) => row.contains(marked))]);
});

test('a shift that was moved to another day than its plan says so', async () => {
  const { db, rows } = await start(isAccepted, (plan) =>
    plan.many('job-schedule-shifts')[0]?.set({ 'start-at': plan.db.calendar.at(2, '08:20') }),
  );

  const day = new Date(`${db.calendar.day(2)}T12:00`).toLocaleDateString('en-US', {
    month: 'short',
    day: 'numeric',
  });
  expect(rows().filter((row) => row.textContent.includes(`${day}, `))).toHaveLength(1);
});

test('a shift whose driver has called in sick says so, also on a lineup that was open already', async () => {
  let resource: Row | undefined;
  const { app, clock, db, networkIdle, rows, shifts, wanted } = await start(isAccepted, (plan) => {
    const [working] = plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift');
    resource = driversOf(working?.one('broker-tender.seller') as Row)[0];
    working?.set({ 'seller-operations-contact': resource });
  });
  await networkIdle();
  for (const [description, days] of [
    ['Dentist', 2],
    ['Flu', 3],
  ] as const)
    db.add('resource-unavailabilities', {
      resource,
      description,
      'start-at': db.calendar.now,
      'end-at': db.calendar.at(days, '12:00'),
    });

  clock.advance(6 * 60_000);
  app.use(PageRefresh).trigger();
  const marked = await screen.findByText('Driver away: Flu');
  expect(wanted).toContain(shifts[rows().findIndex((row) => row.contains(marked))]);
});

test('shifts whose trucker or driver can work no more say so, and the trucker gets no others', async () => {
  const { db, user, click, wanted } = await start(
    (shift) => !truckerOf(shift),
    (plan) => {
      const trucker = plan.db.get('truckers', 2);
      const [driver] = driversOf(trucker);
      trucker.set({ 'is-active': false });
      driver?.set({ 'is-suspended-from-driving': true });
      plan
        .many('job-schedule-shifts.lineup-job-schedule-shift')
        .find((each) => !each.one('trucker'))
        ?.set({ trucker, driver });
    },
  );
  await screen.findByText('Driver suspended from driving');
  await screen.findByText('Trucker no longer active');

  await click('Assign Several');
  await click('All Unassigned Shifts');
  await click(`Assign ${wanted.length} shifts`);
  await user.click(await screen.findByRole('combobox', { name: 'Trucker' }));
  const offered = (await screen.findAllByRole('option')).map(({ textContent }) => textContent);
  expect(offered).toContain(db.get('truckers', 1).text('company-name'));
  expect(offered).not.toContain(db.get('truckers', 2).text('company-name'));
});

test('of several shifts that are assigned at once, each keeps its class, and a refused one does not look saved', async () => {
  const { demo, db, app, user, click, shifts, wanted, rows } = await start(
    (shift) => !truckerOf(shift),
    (plan) => {
      const linedUp = plan
        .many('job-schedule-shifts.lineup-job-schedule-shift')
        .findLast((each) => !each.one('trucker'));
      const other = plan.db.all('trailer-classifications').find((each) => each !== linedUp?.one(CLASS));
      linedUp?.set({ [CLASS]: other });
    },
  );
  const classes = () => wanted.map((shift) => shift.one(`lineup-job-schedule-shift.${CLASS}`)?.id);
  const before = classes();
  // Picks a trucker who has not refused these shifts, because the rows also name those who have.
  const refusers = wanted.flatMap((shift) => shift.many('tender-job-schedule-shifts.tender.seller'));
  const trucker = db
    .all('truckers')
    .find((each) => each.one('broker')?.id === '1' && !refusers.includes(each));
  if (!trucker) throw new Error('Every trucker has refused');
  await click('Assign Several');
  await click('All Unassigned Shifts');
  await click(`Assign ${wanted.length} shifts`);

  await screen.findByRole('checkbox', { name: 'Brokered' });
  await pickOption(user, 'Trucker', trucker.text('company-name'));
  const path = `/v1/lineup-job-schedule-shifts/${wanted[0]?.one('lineup-job-schedule-shift')?.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Not insured' });
  await click('Assign');

  await screen.findByRole('button', { name: 'Assign Several' });
  expect(flashTexts(app).join()).toContain('Not insured');
  expect(wanted.map((shift) => truckerOf(shift) === trucker)).toEqual(wanted.map((_, index) => index > 0));
  expect(classes()).toEqual(before);
  const name = trucker.text('company-name');
  await waitFor(() =>
    expect(wanted.map((shift) => rows()[shifts.indexOf(shift)]?.textContent.includes(name))).toEqual(
      wanted.map((_, index) => index > 0),
    ),
  );
});

test.each([
  ['which differ', (index: number) => (index % 2) + 1],
  ['which are the same', () => 2],
  ['although their trucker has refused some of them', () => undefined],
  ['although their truckers have refused all of them', () => undefined, 'rejected'],
])(
  'several shifts keep their truckers, %s, with who hires them and when, while only another choice is made',
  async (_, truckerAt, answer?: string) => {
    const { click, shifts } = await start(hasOffer, (plan) => {
      for (const [index, shift] of plan.many('job-schedule-shifts').entries()) {
        const [tender] = shift.many('tender-job-schedule-shifts.broker-tender');
        if (answer || tender?.text('status') === 'accepted') tender?.set({ status: answer ?? 'offered' });
        shift.one('lineup-job-schedule-shift')?.set({
          trucker: truckerAt(index) ?? tender?.one('seller'),
          driver: null,
          'is-brokered': truckerAt(index) === 1,
          'is-ready-to-dispatch': false,
        });
      }
    });
    const hiring = () =>
      shifts.map((shift) => {
        const linedUp = shift.one('lineup-job-schedule-shift');
        const flags = ['is-brokered', 'is-ready-to-dispatch'].map((name) => linedUp?.flag(name));
        return [linedUp?.one('trucker')?.id, ...flags];
      });
    const before = hiring();

    await click('Assign Several');
    await click('Without Driver');
    await click(/^Assign \d+ shifts/);
    await click('Leave out of scenarios', 'checkbox');
    await click('Assign');

    const leftOut = () =>
      shifts.filter((shift) => shift.one('lineup-job-schedule-shift')?.flag('exclude-from-lineup-scenarios'));
    await waitFor(() => expect(leftOut().length).toBeGreaterThan(1));
    expect(hiring()).toEqual(before);
  },
);

test('of several shifts, some held back and some left out of scenarios, each stays so until the user decides for all', async () => {
  const { db, user, click, shifts } = await start(hasOffer, (plan) => {
    for (const [index, shift] of plan.many('job-schedule-shifts').entries()) {
      for (const tender of shift.many('tender-job-schedule-shifts.broker-tender'))
        if (tender.text('status') === 'accepted') tender.set({ status: 'offered' });
      shift.one('lineup-job-schedule-shift')?.set({
        trucker: 2,
        driver: null,
        'is-ready-to-dispatch': index % 2 === 0,
        'exclude-from-lineup-scenarios': index % 2 === 0,
      });
    }
  });
  const flags = (name: string) => shifts.map((shift) => shift.one('lineup-job-schedule-shift')?.flag(name));
  const [ready, leftOut] = [flags('is-ready-to-dispatch'), flags('exclude-from-lineup-scenarios')];
  const open = async () => {
    await click('Assign Several');
    await click('Without Driver');
    await click(`Assign ${shifts.length} shifts`);
    return screen.findByRole('checkbox', { name: /^Ready to dispatch/ });
  };

  expect(await open()).toBePartiallyChecked();
  await pickOption(user, 'Trucker', db.get('truckers', 1).text('company-name'));
  await click('Assign');
  await waitFor(() => expect(shifts.map((shift) => truckerOf(shift)?.id)).toEqual(shifts.map(() => '1')));
  expect([flags('is-ready-to-dispatch'), flags('exclude-from-lineup-scenarios')]).toEqual([ready, leftOut]);

  await user.click(await open());
  await click('Assign');
  await waitFor(() => expect(flags('is-ready-to-dispatch')).toEqual(shifts.map(() => true)));
  expect(flags('exclude-from-lineup-scenarios')).toEqual(leftOut);
});

test('a shift that a colleague has assigned or lined up meanwhile is neither taken over nor lined up twice', async () => {
  const { app, db, user, click, wanted } = await start(
    (shift) => !truckerOf(shift) && !hasOffer(shift),
    (plan) => plan.many('job-schedule-shifts.lineup-job-schedule-shift').forEach((each) => each.remove()),
  );
  const [theirs, ours] = [db.get('truckers', 1), db.get('truckers', 2)];
  const linedUp = () =>
    wanted.flatMap((shift) => db.where('lineup-job-schedule-shifts', { 'job-schedule-shift': shift }));
  const lineup = db.all('lineups')[0];
  await click('Assign Several');
  await click('All Unassigned Shifts');
  await click(`Assign ${wanted.length} shifts`);
  await screen.findByRole('checkbox', { name: 'Brokered' });
  await pickOption(user, 'Trucker', ours.text('company-name'));

  for (const [index, shift] of wanted.entries())
    db.add('lineup-job-schedule-shifts', {
      lineup,
      'job-schedule-shift': shift,
      trucker: index === 0 ? theirs : null,
    });
  await click('Assign');

  await screen.findByRole('button', { name: 'Assign Several' });
  expect(linedUp().map((each) => each.one('trucker'))).toEqual(
    wanted.map((_, index) => (index === 0 ? theirs : ours)),
  );
  expect(flashTexts(app)).toEqual([`1 of ${wanted.length} shifts left out: now given to a trucker.`]);
});

test('a driver whom a colleague has just chosen does not go to another trucker with the shift', async () => {
  const { app, db, user, choose, wanted } = await start(
    (shift) => !!truckerOf(shift),
    (plan) => {
      for (const linedUp of plan.many('job-schedule-shifts.lineup-job-schedule-shift'))
        linedUp.set({ driver: null });
    },
  );
  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');
  const theirs = linedUp?.one('trucker');
  const other = db.all('truckers').find((each) => each !== theirs);

  await choose(wanted[0], 'Assign Trucker');
  await pickOption(user, 'Trucker', other?.text('company-name') ?? '');
  linedUp?.set({ driver: 1 });
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  await waitFor(() => expect(flashTexts(app).join()).toContain('Somebody else has changed this'));
  expect([linedUp?.one('trucker'), linedUp?.one('driver')?.id]).toEqual([theirs, '1']);
});

test('a shift without a trucker keeps its own choices when it is assigned', async () => {
  const { db, user, choose, wanted } = await start(
    (shift) => !truckerOf(shift),
    (plan) => {
      for (const linedUp of plan.many('job-schedule-shifts.lineup-job-schedule-shift'))
        linedUp.set({ 'exclude-from-lineup-scenarios': true, 'is-brokered': false });
    },
  );
  const trucker = db.get('truckers', 1);
  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');

  await choose(wanted[0], 'Assign Trucker');
  await user.click(await screen.findByRole('checkbox', { name: 'Brokered' }));
  await pickOption(user, 'Trucker', trucker.text('company-name'));
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  await waitFor(() => expect(linedUp?.one('trucker')).toBe(trucker));
  expect([linedUp?.flag('exclude-from-lineup-scenarios'), linedUp?.flag('is-ready-to-dispatch')]).toEqual([
    true,
    true,
  ]);
});

test("the plan's default trucker goes through the branch if the customer does not hire it itself", async () => {
  const { choose, user, wanted } = await start(isUntendered, (plan) => {
    const customer = plan.one('customer');
    customer?.set({ '_brokers-lineup-shifts': false });
    for (const link of customer?.many('customer-truckers') ?? []) link.remove();
    plan.set({ 'default-trucker': 2 });
    for (const linedUp of plan.many('job-schedule-shifts.lineup-job-schedule-shift'))
      linedUp.set({ trucker: null, 'is-brokered': false });
  });

  await choose(wanted[0], 'Assign Trucker');
  await user.click(await within(await screen.findByRole('dialog')).findByRole('button', { name: 'Assign' }));

  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');
  await waitFor(() => expect(linedUp?.one('trucker')?.id).toBe('2'));
  expect(linedUp?.flag('is-brokered')).toBe(true);
});

test('a shift that moves to a trucker whom the customer hires itself leaves the branch', async () => {
  const { db, choose, user, wanted } = await start(isUntendered, (plan) => {
    const customer = plan.one('customer');
    customer?.set({ '_brokers-lineup-shifts': false });
    for (const link of customer?.many('customer-truckers') ?? []) link.remove();
    plan.db.add('customer-truckers', { customer, trucker: 2 });
    for (const linedUp of plan.many('job-schedule-shifts.lineup-job-schedule-shift'))
      linedUp.set({ trucker: 1, 'is-brokered': true });
  });

  await choose(wanted[0], 'Assign Trucker');
  const isBrokered = () => screen.getByRole('checkbox', { name: /Brokered/ });
  const pick = (id: number) => pickOption(user, 'Trucker', db.get('truckers', id).text('company-name'));
  await pick(2);
  await waitFor(() => expect(isBrokered()).not.toBeChecked());
  await pick(3);
  await waitFor(() => expect(isBrokered()).toBeChecked());
  await pick(2);
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');
  await waitFor(() => expect(linedUp?.one('trucker')?.id).toBe('2'));
  expect(linedUp?.flag('is-brokered')).toBe(false);
});

test('who hires a trucker stays as the user decides while the default is still loading', async () => {
  const { demo, db, choose, user, wanted } = await start(isUntendered, (plan) => {
    const customer = plan.one('customer');
    customer?.set({ '_brokers-lineup-shifts': false });
    for (const link of customer?.many('customer-truckers') ?? []) link.remove();
    for (const linedUp of plan.many('job-schedule-shifts.lineup-job-schedule-shift'))
      linedUp.set({ trucker: 1, 'is-brokered': true });
  });

  await choose(wanted[0], 'Assign Trucker');
  const isBrokered = await screen.findByRole('checkbox', { name: /Brokered/ });
  const release = demo.faults.hold({ path: '/v1/customer-truckers' });
  await pickOption(user, 'Trucker', db.get('truckers', 2).text('company-name'));
  await user.click(isBrokered);
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));
  release();

  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');
  await waitFor(() => expect(linedUp?.one('trucker')?.id).toBe('2'));
  expect(linedUp?.flag('is-brokered')).toBe(false);
});

test('a refused delete keeps the row, and a shift that was never tendered is deleted', async () => {
  const { demo, db, click, choose, shifts, wanted, rows } = await start(isUntendered);
  const id = wanted[0]?.id ?? '';
  demo.faults.add({
    method: 'DELETE',
    path: `/v1/job-schedule-shifts/${id}`,
    status: 422,
    detail: 'Locked',
    times: 1,
  });

  await choose(wanted[0], 'Cancel Shift or Tender');
  await click('Confirm Cancellation');
  await screen.findByText('Locked');
  await click('Confirm Cancellation');

  await waitFor(() => expect(rows()).toHaveLength(shifts.length - 1));
  expect(db.find('job-schedule-shifts', id)).toBeUndefined();
});

test("the customer's own truckers are told from the rest, and a lineup without dispatches asks for none", async () => {
  const { networkIdle, demo, db, click, choose, plan, wanted } = await start(isAccepted, (row) => {
    for (const dispatch of row.many('lineup-job-production-plan.lineup.lineup-dispatches')) dispatch.remove();
  });
  const tender = wanted[0]?.one('accepted-broker-tender-job-schedule-shift.tender');
  const [own, other] = [db.get('truckers', 1), db.get('truckers', 2)];
  for (const link of db.all('customer-truckers')) link.remove();
  db.add('customer-truckers', { id: other.id, customer: plan.one('customer'), trucker: own });
  const isTold = () => screen.queryByText(/one of the customer's own truckers/) !== null;

  tender?.set({ seller: other });
  await choose(wanted[0], 'Cancel Shift or Tender');
  await screen.findByRole('button', { name: 'Confirm Cancellation' });
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('truckers'));
  await networkIdle();
  expect(isTold()).toBe(false);
  await click('Keep');

  tender?.set({ seller: own });
  await choose(wanted[0], 'Cancel Shift or Tender');
  await waitFor(() => expect(isTold()).toBe(true));
  await click('Keep');

  await click('More actions for the shifts');
  await click('Dispatches', 'menuitem');
  await screen.findByRole('dialog', { name: 'Dispatches' });
  await networkIdle();
  expect(demo.requests.filter(({ address }) => /filter\[id\]=(&|$)/.test(address))).toEqual([]);
});

test("a plan's failed dispatches can be hidden", async () => {
  const { click } = await start(isAccepted, (plan) => {
    const dispatches = plan.many('lineup-job-production-plan.lineup.lineup-dispatches');
    for (const dispatch of dispatches)
      dispatch.set({ 'is-fulfilled': true, 'fulfillment-result': 'failure' });
  });
  await click('More actions for the shifts');
  await click('Dispatches', 'menuitem');

  await click('Fulfilled', 'switch');
  await screen.findByRole('list', { name: 'Dispatches' });
  await click('Failed', 'switch');
  await screen.findByText('No dispatches');
});

test('nothing of a shift that was worked can be cancelled, the order for it included', async () => {
  const { choose, wanted } = await start(isAccepted, (plan) => {
    for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
      plan.db.add('time-cards', { 'tender-job-schedule-shift': offer });
  });

  await choose(wanted[0], 'Cancel Shift or Tender');
  await screen.findByText(/has a time card/);
});

test('an offer that its trucker accepts while a dispatcher takes it back is cancelled only knowingly', async () => {
  const { choose, click, wanted } = await start(
    (shift) => !!shift.one('offered-broker-tender-job-schedule-shifts'),
    (plan) => {
      for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
        offer.one('tender')?.set({ status: 'offered' });
    },
  );
  const [shift] = wanted;
  const offer = shift?.one('offered-broker-tender-job-schedule-shifts');

  await choose(shift, 'Cancel Shift or Tender');
  await screen.findByRole('radio', { name: /The offer to the trucker/ });
  // The dialog names the trucker, because most trucks of a plan start at the same time.
  expect(screen.getByRole('dialog')).toHaveTextContent(
    offer?.one('tender.seller')?.text('company-name') ?? '-',
  );
  offer?.one('tender')?.set({ status: 'accepted' });
  await click('Confirm Cancellation');
  await screen.findByText(/A trucker has accepted this shift meanwhile/);
  expect(offer?.get('cancelled-at') ?? null).toBeNull();

  await click(/^The trucker's accepted shift/, 'radio');
  await click('Confirm Cancellation');
  await waitFor(() => expect(offer?.get('cancelled-at')).toBeTruthy());
});

test("the customer's order is cancelled after the trucker's shift, and the whole shift is kept as cancelled", async () => {
  const { demo, db, click, choose, shifts, wanted, rows } = await start(isAccepted);
  const [first, second] = wanted;
  const expected = ['broker', 'customer'].map((side) =>
    first?.one(`accepted-${side}-tender-job-schedule-shift`),
  );
  await choose(first, 'Cancel Shift or Tender');
  await click(/The customer's order/, 'radio');

  // If the server refuses to cancel the trucker's shift, the customer's order stays, too.
  const path = '/v1/tender-job-schedule-shift-cancellations';
  demo.faults.add({ method: 'POST', path, status: 422, detail: 'Too late', times: 1 });
  await click('Confirm Cancellation');
  await screen.findByText('Too late');
  expect(expected.map((row) => row?.get('cancelled-at') ?? null)).toEqual([null, null]);

  await click('Confirm Cancellation');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const cancelled = db
    .all('tender-job-schedule-shift-cancellations')
    .map((row) => row.one('tender-job-schedule-shift')?.id);
  expect(cancelled.slice(-2)).toEqual(expected.map((row) => row?.id));

  await choose(second, 'Cancel Shift or Tender');
  await click(/The whole shift/, 'radio');
  await click('Confirm Cancellation');
  await waitFor(() => expect(rows()).toHaveLength(shifts.length - 1));
  await waitFor(() => expect(second?.get('cancelled-at')).toBeTruthy());
});

test("if a customer's order could not be cancelled with its trucker's shift, the next try cancels it", async () => {
  const { demo, click, choose, wanted } = await start(isAccepted);
  const order = wanted[0]?.one('accepted-customer-tender-job-schedule-shift');
  await choose(wanted[0], 'Cancel Shift or Tender');
  await click(/The customer's order/, 'radio');
  // The trucker's shift is cancelled by then. The order is not, because its time cards cannot be checked.
  demo.faults.add({ path: /\/time-cards$/, after: 1, times: 1, status: 500 });
  await click('Confirm Cancellation');
  await screen.findByText(/^Server error/);

  await click('Confirm Cancellation');
  await screen.findByText(/This shift no longer has its trucker/);
  await click(/The customer's order/, 'radio');
  await click('Confirm Cancellation');
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(order?.get('cancelled-at')).toBeTruthy();
});

test.each([
  ['rejected', true],
  ['accepted', false],
])('a shift that its trucker has %s counts as unassigned: %s', async (status, isUnassigned) => {
  let sent: Row[] = [];
  const { click, rows, shifts } = await start(isAccepted, (plan) => {
    sent = plan
      .many('job-schedule-shifts')
      .filter((shift) => isAccepted(shift) && shift.one('lineup-job-schedule-shift.lineup-dispatch-shift'));
    for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
      offer.one('tender')?.set({ status });
    // After a plan has moved to another lineup, its shifts have no trucker there.
    if (!isUnassigned)
      for (const shift of sent) shift.one('lineup-job-schedule-shift')?.set({ trucker: null });
  });
  await click('Assign Several');
  await click('All Unassigned Shifts');

  const boxes = sent.map((shift) =>
    within(rows()[shifts.indexOf(shift)] as HTMLElement).getByRole('checkbox', { name: /^Select/ }),
  );
  expect(boxes.length).toBeGreaterThan(0);
  for (const box of boxes) expect((box as HTMLInputElement).checked).toBe(isUnassigned);
});

test('a shift that its trucker refused is given to another, and offered alone', async () => {
  const { demo, db, user, click, rows, shifts, wanted } = await start(isAccepted, (plan) => {
    for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
      offer.one('tender')?.set({ status: 'rejected' });
    // The refuser had agreed on the phone. The other trucker has not.
    for (const dispatch of plan.many(
      'job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift.lineup-dispatch',
    ))
      dispatch.set({ 'auto-accept-trucker-tenders': true });
  });
  const refused = shifts.filter((shift) => shift.one('lineup-job-schedule-shift.lineup-dispatch-shift'));
  const [first] = refused;
  const refuser = first && truckerOf(first);
  const other = db.all('truckers').find((each) => each !== refuser && each.one('broker')?.id === '1');
  const row = () => within(rows()[shifts.indexOf(first as Row)] ?? document.body);
  const offered = () => db.where('broker-tenders', { status: 'offered', seller: other });
  const before = offered().length;
  expect(wanted).toEqual([]);

  await row().findByText(/Rejected/);
  await user.click(row().getByRole('button', { name: 'Assign' }));
  await screen.findByRole('checkbox', { name: 'Brokered' });
  await pickOption(user, 'Trucker', other?.text('company-name') ?? '');
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  await row().findByText(`${refuser?.text('company-name')} · lined up for ${other?.text('company-name')}`);
  await click(/^Offer again/);
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('fulfillment-clerks'))).toBe(true),
  );
  const reassigned = refused.at(-1)?.one('lineup-job-schedule-shift');
  reassigned?.set({ trucker: other });
  demo.finishWork();

  await row().findByText('Offered');
  expect(offered()).toHaveLength(before + 1);
  expect(offered().at(-1)?.many('tender-job-schedule-shifts.job-schedule-shift')).toEqual([first]);
  expect(refused.filter((shift) => shift.one('offered-broker-tender-job-schedule-shifts')).length).toBe(1);
  // "Run Again" needs the other shifts to be ready. Only the one that a colleague has given to another trucker stays held back.
  const isReady = (shift: Row) => shift.one('lineup-job-schedule-shift')?.flag('is-ready-to-dispatch');
  await waitFor(() => expect(refused.filter((shift) => !isReady(shift))).toEqual([refused.at(-1)]));
  expect(refused.length).toBeGreaterThan(2);
});

test('a trucker who has refused by mistake and is assigned again gets the shift offered again', async () => {
  const { demo, user, rows, shifts } = await start(isAccepted, (plan) => {
    for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
      offer.one('tender')?.set({ status: 'rejected' });
  });
  const first = shifts.find((shift) => shift.one('lineup-job-schedule-shift.lineup-dispatch-shift')) as Row;
  const row = () => within(rows()[shifts.indexOf(first)] ?? document.body);

  await user.click(row().getByRole('button', { name: 'Assign' }));
  await pickOption(user, 'Trucker', truckerOf(first)?.text('company-name') ?? '');
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('fulfillment-clerks'))).toBe(true),
  );
  demo.finishWork();

  await row().findByText('Offered');
  expect(shifts.filter((shift) => shift.one('offered-broker-tender-job-schedule-shifts'))).toEqual([first]);
});

test('several refused shifts go to another trucker in one offer, but for one that a colleague has offered meanwhile', async () => {
  const { app, demo, db, user, click, rows, shifts } = await start(isAccepted, (plan) => {
    for (const offer of plan.many('job-schedule-shifts.accepted-broker-tender-job-schedule-shift'))
      offer.one('tender')?.set({ status: 'rejected' });
  });
  const refused = shifts.filter((shift) => shift.one('lineup-job-schedule-shift.lineup-dispatch-shift'));
  const refusers = refused.map(truckerOf);
  const other = db.all('truckers').find((each) => !refusers.includes(each) && each.one('broker')?.id === '1');
  const offersBefore = db.where('broker-tenders', { status: 'offered', seller: other });
  expect(refused.length).toBeGreaterThan(2);

  await click('Assign Several');
  await click('All Unassigned Shifts');
  await click(/^Assign \d+ shifts/);
  await screen.findByRole('checkbox', { name: 'Brokered' });
  await pickOption(user, 'Trucker', other?.text('company-name') ?? '');
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  const button = await screen.findByRole('button', { name: `Offer ${refused.length} shifts again` });
  const [offeredByColleague, ...rest] = refused;
  addTender([offeredByColleague as Row], { seller: other as Row, status: 'offered' });
  await user.click(button);
  await waitFor(() =>
    expect(demo.requests.some(({ address }) => address.includes('fulfillment-clerks'))).toBe(true),
  );
  demo.finishWork();

  for (const shift of refused)
    await within(rows()[shifts.indexOf(shift)] as HTMLElement).findByText('Offered');
  const offers = db
    .where('broker-tenders', { status: 'offered', seller: other })
    .filter((each) => !offersBefore.includes(each))
    .map((each) => each.many('tender-job-schedule-shifts.job-schedule-shift'));
  expect(offers).toEqual([[offeredByColleague], rest]);
  expect(flashTexts(app)).toContain(`1 of ${refused.length} shifts left out: now offered again.`);
});

test('a shift of a plan that is not approved is not ready by itself', async () => {
  const { user, choose, wanted, db } = await start(
    (shift) => !truckerOf(shift),
    (plan) => plan.set({ status: 'submitted' }),
  );
  const trucker = db.get('truckers', 1);

  await choose(wanted[0], 'Assign Trucker');
  await screen.findByText('The plan is not approved yet.');
  await pickOption(user, 'Trucker', trucker.text('company-name'));
  await user.click(within(screen.getByRole('dialog')).getByRole('button', { name: 'Assign' }));

  await waitFor(() => expect(wanted[0] && truckerOf(wanted[0])).toBe(trucker));
  expect(wanted[0]?.one('lineup-job-schedule-shift')?.flag('is-ready-to-dispatch')).toBe(false);
});

test('expecting tickets fills in a missing message and keeps one that is there, also after a refusal', async () => {
  const { click, demo, wanted, user } = await start(isAccepted);
  demo.faults.add({ method: 'PATCH', status: 422, detail: 'Not now', times: 2 });
  const [first, second] = wanted.map((shift) => shift.one('accepted-broker-tender-job-schedule-shift'));
  const key = 'expecting-material-transactions-message';
  first?.set({ [key]: 'Photos too', 'is-expecting-material-transactions': false });
  second?.set({ [key]: null, 'is-expecting-material-transactions': false });

  await click('More actions for the shifts');
  await click('Set Expectations', 'menuitem');
  await click('Accepted Shifts');
  await click(/^Set expectations of/);
  await user.click((await screen.findAllByText('Yes'))[1] ?? document.body);
  // It would save nothing, and the dialog would close as if the shifts were back at their plan's setting.
  expect(screen.queryByText('Default')).toBeNull();
  await click('Save');
  await screen.findByText(/Not now/);
  await click('Save');

  await waitFor(() => expect(second?.text(key)).toMatch(/Enter a ticket/));
  await waitFor(() => expect(first?.flag('is-expecting-material-transactions')).toBe(true));
  expect(first?.text(key)).toBe('Photos too');
});

test("a staged release is tied to a matching shift, and shows in that shift's details", async () => {
  const { db, plan, click, user, rows, shifts, wanted } = await start(isAccepted);
  for (const release of db.all('material-purchase-order-releases')) release.set({ status: 'editing' });
  const [haul] = plan.many('job-production-plan-material-types');
  const order = db.add('material-purchase-orders', {
    status: 'approved',
    broker: 1,
    'material-type': haul?.one('material-type'),
    'material-supplier': haul?.one('material-site.material-supplier'),
  });
  const release = db.add('material-purchase-order-releases', {
    'purchase-order': order,
    status: 'approved',
    token: 'R-77',
  });

  await click('Releases');
  await click("Only this customer's orders", 'switch');
  await screen.findByText('No free releases');
  await click("Only this customer's orders", 'switch');
  await click('Stage 1');
  const row = within(rows()[shifts.findIndex((shift) => shift === wanted[0])] ?? document.body);
  await user.click(await row.findByRole('button', { name: 'Tie 1 release' }));
  await waitFor(() => expect(release.one('job-schedule-shift')?.id).toBe(wanted[0]?.id));

  await user.click(row.getAllByRole('button')[0] ?? document.body);
  await screen.findByText('R-77');
  await screen.findByText('No incidents');
});

test("a trucker's release can only be tied to a shift of that trucker", async () => {
  const { db, plan, click, user, wanted, networkIdle } = await start(isAccepted);
  for (const release of db.all('material-purchase-order-releases')) release.set({ status: 'editing' });
  const order = db.add('material-purchase-orders', {
    status: 'approved',
    broker: 1,
    'material-type': plan.one('job-production-plan-material-types.material-type'),
  });
  const trucker = wanted[0]?.one('accepted-broker-tender-job-schedule-shift.accepted-trucker');
  for (const owner of [trucker, db.add('truckers', { 'company-name': 'Heron Haulage', broker: 1 })])
    db.add('material-purchase-order-releases', {
      'purchase-order': order,
      status: 'approved',
      trucker: owner,
    });
  const stage = async (owner: RegExp) => {
    const releases = within(await screen.findByRole('list', { name: 'Free releases' }));
    const release = within((await releases.findByText(owner)).closest('li') ?? document.body);
    await user.click(release.getByRole('button', { name: 'Stage 1' }));
  };

  await click('Releases');
  await stage(new RegExp(trucker?.text('company-name') ?? ''));
  expect((await screen.findAllByRole('button', { name: 'Tie 1 release' })).length).toBeGreaterThan(0);
  await stage(/Heron Haulage/);
  await networkIdle();
  expect(screen.queryAllByRole('button', { name: 'Tie 1 release' })).toHaveLength(0);
});

test("a release of a customer's order is offered to no other customer's shifts on the lineups of the branch", async () => {
  const { db, plan, click, show, networkIdle } = await start(isAccepted);
  cleanup();
  for (const release of db.all('material-purchase-order-releases')) release.set({ status: 'editing' });
  const order = db.add('material-purchase-orders', {
    status: 'approved',
    broker: 1,
    'material-type': plan.one('job-production-plan-material-types.material-type'),
    customer: db.all('customers').find((customer) => customer !== plan.one('customer')),
  });
  db.add('material-purchase-order-releases', { 'purchase-order': order, status: 'approved' });
  const startAt = new Date(plan.text('start-at'));
  show(
    <>
      <PlanLineupShifts planId={plan.id} branchId="1" />
      <ReleasesCard
        branchId="1"
        customerId={undefined}
        window={{ startAtMin: startAt, startAtMax: startAt }}
      />
    </>,
  );
  await screen.findByRole('list', { name: 'Shifts' });

  await click('Releases');
  await click('Stage 1');
  await screen.findByText(/^1 release staged/);
  await networkIdle();
  expect(screen.queryAllByRole('button', { name: 'Tie 1 release' })).toHaveLength(0);
});

test('a new release can be made of an order that has no free release left', async () => {
  const { db, click, user } = await start(isAccepted);
  for (const release of db.all('material-purchase-order-releases')) release.set({ status: 'editing' });
  db.add('material-purchase-orders', {
    status: 'approved',
    broker: 1,
    'material-type': db.all('material-types')[0],
    'external-purchase-order-id': 'PO-1',
  });

  await click('Releases');
  await screen.findByText('No free releases');
  await pickOption(user, 'New release of', /^PO-1 /);
  await user.type(await screen.findByLabelText(/^Quantity/), '22');
  await click('Create');

  await screen.findByRole('button', { name: 'Stage 1' });
});

test('a driver of another plan is moved onto a new lined-up shift', async () => {
  const { plan, click, user, shifts, rows } = await start(isUntendered);

  await click('More actions for the shifts');
  await click('Move Drivers Here', 'menuitem');
  const dialog = within(await screen.findByRole('dialog'));
  const [driver] = await dialog.findAllByRole('checkbox');
  // The driver may have another shift that day, which is listed as well.
  expect(driver).toHaveAccessibleDescription(/\d:\d\d [AP]M/);
  await user.click(driver ?? document.body);
  await click('Move 1 Driver');

  await waitFor(() => expect(rows()).toHaveLength(shifts.length + 1));
  expect(plan.many('job-schedule-shifts').at(-1)?.one('lineup-job-schedule-shift.driver')).toBeTruthy();
});

test.each([
  ["the customer's own", false],
  ["the branch's", true],
])('a driver of %s trucker who is moved onto a shift goes through the branch: %s', async (_, isBrokered) => {
  const { demo, networkIdle, wanted, choose, click, user } = await start(isUntendered, (plan) => {
    const customer = plan.one('customer');
    customer?.set({ '_brokers-lineup-shifts': false });
    for (const link of customer?.many('customer-truckers') ?? []) link.remove();
    if (!isBrokered)
      for (const trucker of plan.db.all('truckers')) plan.db.add('customer-truckers', { customer, trucker });
    for (const shift of plan.many('job-schedule-shifts').filter(isUntendered))
      shift.one('lineup-job-schedule-shift')?.remove();
  });

  await choose(wanted[0], 'Move a Driver Here');
  const dialog = within(await screen.findByRole('dialog'));
  await user.click((await dialog.findAllByRole('checkbox'))[0] ?? document.body);
  const linedUp = () => wanted[0]?.one('lineup-job-schedule-shift');

  // If the server refuses one step, the driver has not moved.
  const path = '/v1/job-schedule-shifts';
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Not now', times: 1 });
  await click('Move 1 Driver');
  await screen.findByText('Not now');
  await networkIdle();
  expect(linedUp()).toBeUndefined();

  await click('Move 1 Driver');
  await waitFor(() => expect(linedUp()?.one('driver')).toBeTruthy());
  expect(linedUp()?.flag('is-brokered')).toBe(isBrokered);
});

test('a driver is not moved onto a shift that another trucker can still accept', async () => {
  const { db, choose, click, user, wanted } = await start(
    (shift) => !!shift.one('offered-broker-tender-job-schedule-shifts'),
    (plan) => {
      const seller = plan.db.add('truckers', { 'company-name': 'Acme Hauling', broker: 1 });
      for (const tender of plan.many('job-schedule-shifts.tender-job-schedule-shifts.broker-tender'))
        tender.set({ status: 'offered', seller });
    },
  );
  const linedUp = wanted[0]?.one('lineup-job-schedule-shift');
  const before = ['trucker', 'driver'].map((key) => linedUp?.one(key));

  await choose(wanted[0], 'Move a Driver Here');
  const dialog = within(await screen.findByRole('dialog'));
  await user.click((await dialog.findAllByRole('checkbox'))[0] ?? document.body);
  await user.click(await dialog.findByRole('checkbox', { name: /^Pre-approve the shift/ }));
  await dialog.findByText('End of that shift');
  const approvals = db.all('time-card-pre-approvals').length;
  await click('Move 1 Driver');

  await screen.findByText('Acme Hauling has the offer of this shift. Cancel that tender first.');
  expect(['trucker', 'driver'].map((key) => linedUp?.one(key))).toEqual(before);
  expect(db.all('time-card-pre-approvals')).toHaveLength(approvals);
});

test('a move that has begun keeps its dialog open, and goes on when the user leaves', async () => {
  const { demo, plan, click, user, shifts } = await start(isUntendered);
  let respond = () => {};
  const until = new Promise<void>((resolve) => (respond = resolve));

  await click('More actions for the shifts');
  await click('Move Drivers Here', 'menuitem');
  const dialog = within(await screen.findByRole('dialog'));
  await user.click((await dialog.findAllByRole('checkbox'))[0] ?? document.body);
  demo.faults.add({ method: 'POST', path: '/v1/job-schedule-shifts', until });
  await click('Move 1 Driver');
  await click('Close');
  expect(screen.queryByRole('dialog')).not.toBeNull();

  cleanup();
  respond();
  await waitFor(() => expect(plan.many('job-schedule-shifts')).toHaveLength(shifts.length + 1));
  await waitFor(() =>
    expect(plan.many('job-schedule-shifts').at(-1)?.one('lineup-job-schedule-shift.driver')).toBeTruthy(),
  );
});

test('a shift that its trucker accepts while the question stands is not cancelled with the others', async () => {
  const answer = (plan: Row, status: string) => {
    for (const tender of plan.many('job-schedule-shifts.tender-job-schedule-shifts.broker-tender'))
      tender.set({ status });
  };
  const { app, plan, click, wanted } = await start(isAccepted, (each) => answer(each, 'offered'));

  await click('More actions for the shifts');
  await click('Cancel Shifts', 'menuitem');
  await click('Without Driver');
  await click(/^Cancel \d+ shifts?$/);
  answer(plan, 'accepted');
  await click('Cancel Shifts');
  await waitFor(() => expect(flashTexts(app).join()).toContain('now accepted by its trucker'));
  expect(wanted.filter((shift) => shift.get('cancelled-at'))).toEqual([]);
});

test('trucks that were accepted before their plan was put off do not count as undispatched', async () => {
  const { click, shifts } = await start(isAccepted, (plan) => {
    for (const sent of plan.many('job-schedule-shifts.lineup-job-schedule-shift.lineup-dispatch-shift'))
      sent.remove();
  });

  await click('More actions for the shifts');
  await click('Cancel Shifts', 'menuitem');
  await click('All Undispatched Shifts');
  const openCount = shifts.filter((shift) => !isAccepted(shift)).length;
  await screen.findByRole('button', { name: new RegExp(`^Cancel ${openCount} shifts?$`) });
});

test('shifts are cancelled while a driver is at work only once the user knows', async () => {
  const { demo, click, choose, wanted } = await start(isAccepted);
  const working = wanted[0]?.one('accepted-broker-tender-job-schedule-shift');
  const [driver] = driversOf(working?.one('broker-tender.seller') as Row);
  working?.set({ 'seller-operations-contact': driver });
  demo.db.add('service-events', { 'tender-job-schedule-shift': working, kind: 'ready_to_work' });

  const until = new Promise((resolve) => setTimeout(resolve, 500));
  demo.faults.add({ method: 'GET', path: 'service-events', until });
  await choose(wanted[0], 'Cancel Shift or Tender');
  await screen.findByRole('button', { name: 'Confirm Cancellation' });
  expect(screen.getByText(`At work: ${driver?.text('name')}.`, { exact: false })).toBeVisible();
  await click('Keep');

  await click('More actions for the shifts');
  await click('Cancel Shifts', 'menuitem');
  await click('Accepted Shifts');
  await click(/^Cancel \d+ shifts$/);
  await screen.findByText(`At work: ${driver?.text('name')}.`, { exact: false });
  await click('Keep Shifts');

  demo.faults.add({ method: 'GET', path: 'service-events', status: 500 });
  await click(/^Cancel \d+ shifts$/);
  await screen.findByText(/Whether a driver has checked in could not be read/);
  await click('Keep Shifts');
  await screen.findByRole('button', { name: /^Cancel \d+ shifts$/ });
  expect(wanted.filter((shift) => shift.get('cancelled-at'))).toEqual([]);
});

test('cancelling several shifts goes on when the user leaves', async () => {
  const { demo, click, wanted } = await start(isAccepted);
  const request = { method: 'POST', path: '/v1/tender-job-schedule-shift-cancellations' };
  let respond = () => {};
  const until = new Promise<void>((resolve) => (respond = resolve));
  demo.faults.add({ ...request, until });

  await click('More actions for the shifts');
  await click('Cancel Shifts', 'menuitem');
  await click('Accepted Shifts');
  await click(/^Cancel \d+ shifts$/);
  await click('Cancel Shifts');
  await waitFor(() => expect(demo.requests.at(-1)?.address).toContain(request.path));

  cleanup();
  respond();
  await waitFor(() => expect(wanted.every((shift) => shift.get('cancelled-at'))).toBe(true));
});

test('whether a driver is on the move is asked again while the shifts are showing', async () => {
  const { app, db, wanted } = await start(isAccepted, (plan) => {
    for (const shift of plan.many('job-schedule-shifts'))
      shift.set({
        'start-at': plan.db.calendar.minutesAfter(-60),
        'end-at': plan.db.calendar.minutesAfter(60),
      });
  });
  const seen = (minutes: number) => {
    for (const shift of wanted)
      shift
        .one('accepted-broker-tender-job-schedule-shift.seller-operations-contact')
        ?.set({ 'last-device-location-event-at': db.calendar.minutesAfter(-minutes) });
    app.use(PageRefresh).trigger();
  };

  seen(40);
  await screen.findAllByText('Seen 40 minutes ago');
  seen(1);
  await screen.findAllByText('On the move');
});
