import { Store } from '@data/store/store';
import type { Row } from '@demo/database/row';
import { screen, waitFor, within } from '@testing-library/react';
import type { UserEvent } from '@testing-library/user-event';
import { flashTexts } from '@testing/flash-texts';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const TRUCKERS = '/browse/branches/1/truckers/1/rate-agreements';

const WORKING_SHIFT = 'accepted-broker-tender-job-schedule-shift';

async function openAgreement(path: (rateId: string, rate: Row) => string = () => '') {
  const started = await startApp({ as: 'planner', at: TRUCKERS });
  const { db } = started.demo;
  const [agreement] = db.where('rate-agreements', { seller: 'Trucker|1' });
  const [night] = db.where('rates', { name: 'Night paving' });
  if (!agreement || !night) throw new Error('The seed lacks the scoped rate');

  const address = `${TRUCKERS}/${agreement.id}`;
  await started.visit(address + path(night.id, night));

  return { ...started, db, agreement, night, address };
}

const click = async (user: UserEvent, name: string | RegExp) =>
  user.click(await screen.findByRole('button', { name }));
const group = async (name: string) => within(await screen.findByRole('group', { name }));
const dialogCloses = () => waitFor(() => expect(screen.queryByRole('dialog')?.textContent).toBeUndefined());

async function addCriterion(
  user: UserEvent,
  label: string,
  place: Pick<typeof screen, 'findByRole'> = screen,
) {
  await user.click(await place.findByRole('combobox', { name: 'Add a criterion' }));
  await user.keyboard(label);
  await user.click(await screen.findByRole('option', { name: label }));
}

test.each([
  ['trucker', TRUCKERS, true],
  ['driver', TRUCKERS, false],
  ['customer', '/browse/branches/1/customers/1/rate-agreements', false],
] as const)('%s at %s is admitted: %s', async (as, at, isAdmitted) => {
  const { router } = await startApp({ as, at });

  if (isAdmitted) await screen.findByRole('link', { name: /Hauling Rates/ });
  else await waitFor(() => expect(router.current?.name).not.toContain('rate-agreements'));
});

test('the builder keeps what was typed when its second rate is refused, and the retry makes nothing twice', async () => {
  const { user, demo, db } = await openAgreement();
  const counts = () => ['rates', 'shift-scopes', 'rate-adjustments'].map((type) => db.all(type).length);
  const [rates = 0, scopes = 0, adjustments = 0] = counts();

  await click(user, 'Add Rates');
  await user.click(await screen.findByText('By the hour'));
  const main = await group('Transportation / Hour');

  await click(user, 'Save');
  await screen.findAllByText(/blank/);
  await user.type(main.getByLabelText(/^Price per unit/), 'a hundred');
  await click(user, 'Save');
  await screen.findAllByText(/number/);
  expect(counts()).toEqual([rates, scopes, adjustments]);
  await user.clear(main.getByLabelText(/^Price per unit/));
  await user.type(main.getByLabelText(/^Price per unit/), '100');
  await addCriterion(user, 'Job number');
  await user.type(await main.findByLabelText('Job number'), 'J-7');
  await click(user, 'Add Adjustment');
  await pickOption(user, /^Cost index/, 'Midwest Diesel');
  await user.type(main.getByLabelText(/^Base index value/), '3.4');
  await user.type(main.getByLabelText(/^Share of the price/), '0.3');
  await click(user, 'Held Hour');
  const held = await group('Transportation / Held Hour');
  await user.type(held.getByLabelText(/^Price per unit/), '40');

  // If the rate shares the criteria of the main rate, its own are dropped.
  await user.click(held.getByLabelText(/same shifts/));
  await addCriterion(user, 'Phase', held);
  await user.type(await held.findByLabelText('Phase'), 'Milling');
  await user.click(held.getByLabelText(/same shifts/));
  expect(counts()).toEqual([rates, scopes, adjustments]);

  const release = demo.faults.hold({ method: 'POST', path: '/v1/rate-adjustments' });
  await click(user, 'Save');
  await waitFor(() => expect(counts()[0]).toBe(rates + 1));
  demo.faults.add({ method: 'POST', path: '/v1/rates', status: 422, detail: 'Too low', times: 1 });
  release();
  await screen.findByText(/Too low/);
  await user.clear(main.getByLabelText(/^Share of the price/));
  await user.type(main.getByLabelText(/^Share of the price/), '0.5');
  await click(user, 'Save');
  await dialogCloses();

  expect(counts()).toEqual([rates + 2, scopes + 2, adjustments + 1]);
  expect(
    db
      .all('rates')
      .slice(-2)
      .map((rate) => ['job-number', 'phase-name'].map((name) => rate.one('shift-scope')?.text(name))),
  ).toEqual([
    ['J-7', ''],
    ['J-7', ''],
  ]);
  // The index stands at 3.74, a tenth above the base.
  await screen.findByText('$105.00');
  expect(screen.getAllByText(/1 criterion/)).toHaveLength(2);
});

test('criteria of an abandoned edit do not go out with the next save, and only digits name a shift', async () => {
  const { user, visit, demo, night, address } = await openAgreement((id) => `/rates/${id}/edit`);

  await user.type(await screen.findByLabelText('Phase'), ' 2');
  await visit(address);
  await visit(`${address}/rates/${night.id}/edit`);
  await addCriterion(user, 'Shifts');
  await user.type(await screen.findByLabelText('Shifts'), '1,2{Enter}');
  await screen.findByText('Enter the number of one shift');
  expect(demo.requests.filter((request) => JSON.stringify(request).includes('1,2'))).toEqual([]);
  await user.clear(screen.getByLabelText('Shifts'));
  await user.type(screen.getByLabelText('Shifts'), '7{Enter}');
  await user.click(await screen.findByRole('button', { name: /^Remove #7/ }));

  // A late response must neither bring back a removed shift, nor clear what was typed since.
  await user.type(screen.getByLabelText('Shifts'), '8{Enter}');
  await screen.findByRole('button', { name: /^Remove #8/ });
  const release = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  await user.type(screen.getByLabelText('Shifts'), '7{Enter}');
  await click(user, /^Remove #8/);
  await user.type(screen.getByLabelText('Shifts'), '3');
  release();
  await screen.findByRole('button', { name: /^Remove #7/ });
  expect(screen.getByLabelText<HTMLInputElement>('Shifts').value).toBe('73');
  await user.clear(screen.getByLabelText('Shifts'));
  await click(user, 'Save');
  await screen.findByRole('button', { name: 'Add Rates' });

  const scope = night.one('shift-scope');

  expect([scope?.text('phase-name'), scope?.get('tender-job-schedule-shift-ids')]).toEqual([
    'Night Closures',
    [7],
  ]);
});

test.each([
  ['apply already if the rate had some', 1],
  ['are not said to apply if the rate had none, because it still has none', 0],
])('the criteria that were saved with a refused price %s', async (_, noticeCount) => {
  const { user, demo, night } = await openAgreement((id, rate) => {
    if (noticeCount === 0) rate.set({ 'shift-scope': null });
    return `/rates/${id}/edit`;
  });

  if (noticeCount > 0) await user.type(await screen.findByLabelText('Phase'), ' 2');
  await user.type(await screen.findByLabelText(/^Price per unit/), '0');
  demo.faults.add({ method: 'PATCH', path: '/v1/rates', status: 422, detail: 'Too high' });
  await click(user, 'Save');

  await screen.findByText(/Too high/);
  expect(screen.queryAllByText('The new criteria are saved, and apply already.')).toHaveLength(noticeCount);
  expect(night.one('shift-scope')?.text('phase-name')).toBe(noticeCount ? 'Night Closures 2' : undefined);
});

test('the form of a rate says that invoiced work keeps the former price', async () => {
  const { visit, address } = await openAgreement((id) => `/rates/${id}/edit`);
  await screen.findByText(/^Invoiced work keeps its former price/);

  await visit(`${address}/rates/new`);
  await screen.findByRole('heading', { name: 'New Rate' });
  expect(screen.queryByText(/^Invoiced work/)).toBeNull();
});

test('a rate that is saved at once waits for the shift that was entered last', async () => {
  const { user, demo, night } = await openAgreement((id) => `/rates/${id}/edit`);

  await addCriterion(user, 'Shifts');
  const release = demo.faults.hold({ path: '/v1/tender-job-schedule-shifts' });
  await user.type(await screen.findByLabelText('Shifts'), '7{Enter}');
  await click(user, 'Save');
  release();
  await screen.findByRole('button', { name: 'Add Rates' });

  expect(night.one('shift-scope')?.get('tender-job-schedule-shift-ids')).toEqual([7]);
});

test("a trucker's rate for one shift can be given the number of the customer's shift, and never applies to every shift", async () => {
  const { user, db, demo, night } = await openAgreement((id) => `/rates/${id}/edit`);
  const shift = db.all('job-schedule-shifts').flatMap((each) => each.many(WORKING_SHIFT))[0];
  const customers = shift?.one('job-schedule-shift.accepted-customer-tender-job-schedule-shift');

  await addCriterion(user, 'Shifts');
  await user.type(await screen.findByLabelText('Shifts'), customers?.id ?? '');
  await click(user, 'Save');
  await screen.findAllByText(/Add this shift, or clear the field/);
  expect(demo.requests.filter(({ method }) => method === 'PATCH')).toEqual([]);

  await click(user, 'Add Shift');
  await screen.findByRole('button', { name: new RegExp(`^Remove #${shift?.id} `) });
  await click(user, 'Save');
  await screen.findByRole('button', { name: 'Add Rates' });
  expect(night.one('shift-scope')?.get('tender-job-schedule-shift-ids')).toEqual([Number(shift?.id)]);
});

test('a refused status or breakdown does not stay on the rate, and one of two like components can be removed', async () => {
  const { user, demo, night } = await openAgreement((id) => `/rates/${id}`);

  demo.faults.add({ method: 'PATCH', path: '/v1/rates', status: 422, detail: 'Locked', times: 2 });
  await pickOption(user, 'Status', /^Inactive/);
  await screen.findByText(/Locked/);
  expect(screen.queryByText('Inactive')).toBeNull();

  await click(user, 'Edit Breakdown');
  await user.click((await group('Component 2')).getByRole('button', { name: 'Remove component' }));
  await user.type(screen.getByLabelText(/^Quantity/), '90{Enter}');
  await screen.findAllByText(/blank/);
  await user.type(screen.getByLabelText(/^External ID/), 'LAB{Enter}');
  await within(screen.getByRole('dialog')).findByText(/Locked/);
  screen.getByText('The price is not broken down');
  await click(user, 'Update');
  await dialogCloses();

  expect(night.get('price-per-unit-breakdown')).toMatchObject([{ quantity: 90, external_id: 'LAB' }]);
});

test('of two components that are alike, only the chosen one is removed', async () => {
  const [day, late] = ['Day', 'Late'].map((description) => ({
    quantity: 50,
    external_id: 'LAB',
    description,
  }));
  const { user, night } = await openAgreement((id, rate) => {
    rate.set({ 'price-per-unit-breakdown': [day, late] });
    return `/rates/${id}`;
  });

  await click(user, 'Edit Breakdown');
  await user.click((await group('Component 1')).getByRole('button', { name: 'Remove component' }));
  await click(user, 'Update');
  await dialogCloses();

  expect(night.get('price-per-unit-breakdown')).toEqual([late]);
});

test('leaving drops the criteria typed into a constraint, and the scope of a rate that was never saved', async () => {
  const { user, visit, db, address } = await openAgreement();
  const constraint = db.where('shift-set-time-card-constraints', { name: 'Four-hour minimum' })[0];
  const form = `${address}/driver-day-time-card-constraints/${constraint?.id}/edit`;
  const scopes = db.all('shift-scopes').length;

  await visit(`${address}/rates/new`);
  await addCriterion(user, 'Job number');
  await user.type(await screen.findByLabelText('Job number'), 'J-7');
  await visit(form);
  await addCriterion(user, 'Job number');
  await user.type(await screen.findByLabelText('Job number'), 'J-8');
  await visit(address);
  await visit(form);
  await click(user, 'Save');
  await screen.findByRole('button', { name: 'Add Rates' });

  expect(constraint?.one('shift-scope')?.text('job-number')).toBe('');
  expect(db.all('shift-scopes').length - scopes).toBeLessThanOrEqual(1);
  expect(db.where('shift-scopes', { 'job-number': 'J-7' })).toEqual([]);
});

test.each(['new', 'edited'])(
  'a rate that was %s is saved although its form is left while its criteria are being saved',
  async (kind) => {
    const { user, demo, visit, db, address } = await openAgreement((id) =>
      kind === 'new' ? '/rates/new' : `/rates/${id}/edit`,
    );
    if (kind === 'new') await pickOption(user, /^Unit/, 'Material / Load');
    const price = await screen.findByLabelText(/^Price per unit/);
    await user.clear(price);
    await user.type(price, '77');

    const release = demo.faults.hold({ path: '/v1/shift-scopes' });
    await click(user, 'Save');
    await waitFor(() =>
      expect(demo.requests.findLast(({ method }) => method !== 'GET')?.address).toContain('/v1/shift-scopes'),
    );
    await visit(address);
    release();

    await waitFor(() => expect(db.where('rates', { 'price-per-unit': 77 })).toHaveLength(1));
  },
);

test('all rates of the builder and of a clone are saved although the page is left meanwhile', async () => {
  const { user, demo, visit, db, agreement, address } = await openAgreement();
  const count = agreement.many('rates').length;

  async function leaveWhileSaving(button: string) {
    const release = demo.faults.hold({ method: 'POST', path: '/v1/rates' });
    await click(user, button);
    await waitFor(() => expect(demo.requests.at(-1)?.address).toContain('/v1/rates'));
    await visit('/browse/branches/1');
    release();
  }

  await click(user, 'Add Rates');
  await user.click(await screen.findByText('By the hour'));
  await user.type((await group('Transportation / Hour')).getByLabelText(/^Price per unit/), '100');
  await click(user, 'Held Hour');
  await user.type((await group('Transportation / Held Hour')).getByLabelText(/^Price per unit/), '40');
  await leaveWhileSaving('Save');
  await waitFor(() => expect(agreement.many('rates')).toHaveLength(count + 2));

  await visit(`${address}/clone`);
  await pickOption(user, /^Trucker/, db.get('truckers', 2).text('company-name'));
  await leaveWhileSaving('Clone Agreement');
  const copy = () => db.all('rate-agreements').at(-1);
  await waitFor(() => expect(copy()?.text('status')).toBe('active'));
  expect(copy()?.many('rates')).toHaveLength(count + 2);
});

test('an adjustment that is refused after its page was left does not keep the edit', async () => {
  const { user, demo, visit, db, store, address } = await openAgreement((_, { db: rows }) => {
    const rate = rows.all('rate-adjustments')[0]?.one('rate');
    return `/rates/${rate?.id}`;
  });
  const [adjustment] = db.all('rate-adjustments');

  await click(user, 'Edit');
  const share = await screen.findByLabelText(/^Share of the price/);
  await user.clear(share);
  await user.type(share, '0.9');
  const release = demo.faults.hold({ path: '/v1/rate-adjustments' });
  demo.faults.add({ path: '/v1/rate-adjustments', status: 422, detail: 'Locked' });
  await click(user, 'Update');
  await visit(address);
  release();

  await screen.findByText(/Locked/);
  await waitFor(() =>
    expect(store.peek('rate-adjustment', adjustment?.id)?.zeroInterceptRatio).toBe(
      adjustment?.number('zero-intercept-ratio'),
    ),
  );
});

test('a clone is offered only to customers of the branch, also if the server names only what it includes', async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  db.add('customers', { 'company-name': 'Far Away Paving', broker: 2, 'is-active': true });
  const agreement = db.add('rate-agreements', { status: 'active', buyer: 'Customer|1', seller: 'Broker|1' });
  demo.namesOnlyIncluded = true;
  await visit(`/browse/branches/1/customers/1/rate-agreements/${agreement.id}/clone`);

  await user.click(await screen.findByRole('combobox', { name: /^Customer/ }));
  await screen.findByRole('option', { name: db.get('customers', 2).text('company-name') });
  expect(screen.queryByRole('option', { name: 'Far Away Paving' })).toBeNull();
});

test("a rate for some of a customer's cost codes is not cloned for another customer", async () => {
  const { user, demo, visit } = await startApp({ as: 'planner', at: '/browse' });
  const { db } = demo;
  const agreement = db.add('rate-agreements', { status: 'active', buyer: 'Customer|1', seller: 'Broker|1' });
  const [code] = db.where('cost-codes', { customer: 1 });
  for (const [name, codes] of [
    ['Any work', []],
    ['Milling only', [Number(code?.id)]],
  ] as const)
    db.add('rates', {
      name,
      rated: agreement,
      status: 'active',
      'price-per-unit': 100,
      'service-type-unit-of-measure': db.all('service-type-unit-of-measures')[0],
      'shift-scope': db.add('shift-scopes', { 'buyer-ids': [1], 'cost-code-ids': codes }),
    });

  await visit(`/browse/branches/1/customers/1/rate-agreements/${agreement.id}/clone`);
  await pickOption(user, /^Customer/, db.get('customers', 2).text('company-name'));
  await screen.findByText(/^Milling only is for certain drivers, shifts or cost codes/);
  await click(user, 'Clone Agreement');
  await screen.findByRole('button', { name: 'Add Rates' });
  expect(
    db
      .all('rate-agreements')
      .at(-1)
      ?.many('rates')
      .map((rate) => rate.text('name')),
  ).toEqual(['Any work']);
});

test('what is unticked after a refused clone is left out of it', async () => {
  const { user, demo, db } = await openAgreement(() => '/clone');

  await pickOption(user, /^Trucker/, db.get('truckers', 2).text('company-name'));
  demo.faults.add({ method: 'POST', path: '/v1/rates', status: 422, detail: 'Too low', times: 1 });
  await click(user, 'Clone Agreement');
  await screen.findByText(/Too low/);
  for (const box of screen.getAllByRole('checkbox', { name: 'Criteria' })) await user.click(box);
  await click(user, 'Clone Agreement');
  await screen.findByRole('button', { name: 'Add Rates' });

  const copied = db.all('rate-agreements').at(-1)?.many('rates.shift-scope');
  expect(copied?.map((scope) => [scope.text('phase-name'), scope.get('seller-ids')])).toEqual(
    copied?.map(() => ['', [2]]),
  );
});

test.each(['Adjustments', 'Transportation / Hour'])(
  'after an adjustment was refused, unticking "%s" takes back what the clone has of it',
  async (name) => {
    const { user, demo, db, agreement } = await openAgreement((_, { db: rows }) => {
      const [first] = rows.all('rate-adjustments');
      rows.add('rate-adjustments', { rate: first?.one('rate'), 'cost-index': first?.one('cost-index') });
      return '/clone';
    });
    const copied = () => db.all('rate-agreements').at(-1);

    await pickOption(user, /^Trucker/, db.get('truckers', 2).text('company-name'));
    const refusal = { status: 422, detail: 'Too low', after: 1, times: 1 };
    demo.faults.add({ method: 'POST', path: '/v1/rate-adjustments', ...refusal });
    await click(user, 'Clone Agreement');
    await screen.findByText(/Too low/);
    expect(copied()?.many('rates.adjustments')).toHaveLength(1);

    await user.click(screen.getByRole('checkbox', { name }));
    await click(user, 'Clone Agreement');
    await screen.findByRole('button', { name: 'Add Rates' });
    expect(copied()?.many('rates.adjustments')).toEqual([]);
    expect(copied()?.many('rates')).toHaveLength(
      agreement.many('rates').length - (name === 'Adjustments' ? 0 : 1),
    );
  },
);

test('a clone gets scopes and adjustments of its own, and so does a copy by the server', async () => {
  const { user, demo, db, agreement, night } = await openAgreement(() => '/clone');
  const nameOf = (id: number) => db.get('truckers', id).text('company-name');

  function expectCopyFor(truckerId: number) {
    const copy = db.all('rate-agreements').at(-1);
    const scope = copy?.many('rates').at(-1)?.one('shift-scope');

    expect([copy?.text('status'), copy?.one('seller')?.id]).toEqual(['active', String(truckerId)]);
    expect(copy?.many('rates')).toHaveLength(agreement.many('rates').length);
    expect([scope?.text('phase-name'), scope?.get('seller-ids')]).toEqual(['Night Closures', [truckerId]]);
    expect([copy, agreement].map((each) => each?.many('rates.adjustments').length)).toEqual([1, 1]);
    expect(night.one('shift-scope')?.get('seller-ids')).toEqual([1]);
  }

  await pickOption(user, /^Trucker/, nameOf(2));
  await click(user, 'Clone Agreement');
  await screen.findByRole('button', { name: 'Add Rates' });
  expectCopyFor(2);

  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Copy to Organizations' }));
  for (const id of [4, 3]) await user.click(await screen.findByRole('checkbox', { name: nameOf(id) }));
  demo.faults.add({
    method: 'POST',
    path: '/v1/rate-agreement-copiers',
    status: 422,
    detail: 'Locked',
    times: 1,
  });
  await click(user, 'Copy to 2 truckers');
  await screen.findByText(new RegExp(`^${nameOf(4)}: locked`, 'i'));
  expectCopyFor(3);
  await click(user, 'Copy to 1 trucker');
  await dialogCloses();
  expectCopyFor(4);
});

test("a price that rose in July and a holiday's are renewed for the next season, each for its own days", async () => {
  const { user, db, agreement } = await openAgreement((_, night) => {
    const addRate = (name: string, price: number, scope: object) =>
      night.db.add('rates', {
        name,
        rated: night.one('rated'),
        status: 'active',
        'price-per-unit': price,
        'service-type-unit-of-measure': night.one('service-type-unit-of-measure'),
        'shift-scope': night.db.add('shift-scopes', { organization: 'Broker|1', ...scope }),
      });
    const at = (day: string) => `${day}T18:00:00.000Z`;

    addRate('Hour until July', 112, { 'start-at-max': at('2026-06-30') });
    addRate('Hour', 118, { 'start-at-min': at('2026-07-01'), 'start-at-max': at('2026-12-31') });
    addRate('Thanksgiving', 150, { 'start-at-min': at('2026-11-26'), 'start-at-max': at('2026-11-27') });
    addRate('Old Hand', 130, { 'driver-ids': [1] });
    return '/clone';
  });
  const enter = async (period: string, limit: string, day: string) => {
    const input = (await group(period)).getByLabelText(`${limit} shift start: date`);
    await user.clear(input);
    await user.type(input, `${day}{Tab}`);
  };

  await pickOption(user, /^Trucker/, db.get('truckers', 2).text('company-name'));
  await screen.findByText(/^Old Hand is for certain drivers/);
  await pickOption(user, /^Trucker/, db.get('truckers', 1).text('company-name'));
  await user.click(await screen.findByRole('checkbox', { name: 'Old Hand' }));
  const repeated = () => screen.queryAllByText(/^The present agreement has rates for the same shifts/).length;
  const repeatedAtFirst = repeated();

  await user.click(screen.getByRole('checkbox', { name: 'Hour until July' }));
  await enter('Rates · Jul 1, 2026 – Dec 31, 2026', 'Earliest', '2027-01-01');
  await click(user, 'Clone Agreement');
  await screen.findByText('Must be after the earliest start');
  // In June, the next December is this year's. But the copies begin next year.
  await enter('Rates · Jul 1, 2026 – Dec 31, 2026', 'Latest', '12/31');
  await enter('Rates · Nov 26, 2026 – Nov 27, 2026', 'Latest', '2027-11-26');
  await enter('Rates · Nov 26, 2026 – Nov 27, 2026', 'Earliest', '2027-11-25');
  expect(repeatedAtFirst - repeated()).toBe(3);
  await click(user, 'Clone Agreement');
  await screen.findByRole('button', { name: 'Add Rates' });

  const copy = db.all('rate-agreements').at(-1);
  const periods = copy?.many('rates').map((rate) => {
    const scope = rate.one('shift-scope');
    return [
      rate.text('name'),
      scope?.text('start-at-min').slice(0, 10),
      scope?.text('start-at-max').slice(0, 10),
    ];
  });
  expect(periods).toHaveLength(agreement.many('rates').length - 2);
  expect(periods).toContainEqual(['Hour', '2027-01-01', '2027-12-31']);
  expect(periods).toContainEqual(['Thanksgiving', '2027-11-25', '2027-11-26']);
  expect(periods).toContainEqual(['Night paving', '', '']);
});

test("a clone's new dates begin at midnight by the clock of its rates, although the branch has another", async () => {
  const { user, db } = await openAgreement((_, night) => {
    const scope = { 'time-zone-id': 'America/New_York', 'start-at-min': '2026-07-01T04:00:00.000Z' };
    night.one('shift-scope')?.set(scope);
    const evening = {
      ...scope,
      organization: 'Broker|1',
      'time-zone-id': 'America/Denver',
      'minute-min': 1080,
    };
    night.db.add('rates', {
      name: 'Evening',
      rated: night.one('rated'),
      'price-per-unit': 120,
      'service-type-unit-of-measure': night.one('service-type-unit-of-measure'),
      'shift-scope': night.db.add('shift-scopes', evening),
    });
    return '/clone';
  });

  await pickOption(user, /^Trucker/, db.get('truckers', 2).text('company-name'));
  for (const period of ['Rates', 'Rates · From Jul 1, 2026']) {
    const firstDay = (await group(period)).getByLabelText('Earliest shift start: date');
    await user.clear(firstDay);
    await user.type(firstDay, '2027-01-01{Tab}');
  }
  await user.click((await group('Night paving')).getByRole('checkbox', { name: 'Criteria' }));
  await click(user, 'Clone Agreement');
  await screen.findByRole('button', { name: 'Add Rates' });

  const copies = db.all('rate-agreements').at(-1)?.many('rates.shift-scope') ?? [];
  const starts = copies.map((scope) => `${scope.text('start-at-min')} ${scope.text('time-zone-id')}`);
  expect([...new Set(starts)]).toEqual([
    '2027-01-01T06:00:00.000Z America/Chicago',
    '2027-01-01T05:00:00.000Z America/New_York',
    '2027-01-01T05:00:00.000Z America/Denver',
  ]);
});

test('a price whose index has had no value since last season says so', async () => {
  const { visit, address, db } = await openAgreement((_, { db: rows }) => {
    for (const entry of rows.all('cost-index-entries')) entry.remove();
    return '';
  });
  await screen.findByText('No index value today');

  await visit(`${address}/rates/${db.all('rate-adjustments')[0]?.one('rate')?.id}`);
  await screen.findByText('Midwest Diesel');
  await screen.findByText('No index value today');
});

test('a constraint is added with a scope of the two parties, and deleted again', async () => {
  const { user, visit, db, address } = await openAgreement(() => '/driver-day-time-card-constraints/new');

  await pickOption(user, /^Type/, 'Maximum');
  await user.type(screen.getByLabelText(/^Amount/), '1500{Enter}');
  await screen.findByRole('link', { name: 'Maximum of $1,500.00' });

  const constraint = db.all('shift-set-time-card-constraints').at(-1);
  const id = constraint?.id;

  expect(constraint?.one('shift-scope')?.get('seller-ids')).toEqual([1]);
  constraint?.set({ 'can-delete': false });
  await visit(`${address}/driver-day-time-card-constraints/${id}/edit`);
  await screen.findByRole('button', { name: 'Save' });
  expect(screen.queryByRole('link', { name: 'Delete' })).toBeNull();

  constraint?.set({ 'can-delete': true });
  await visit(address);
  await visit(`${address}/driver-day-time-card-constraints/${id}/edit`);
  await user.click(await screen.findByRole('link', { name: 'Delete' }));
  await click(user, 'Delete Constraint');
  await screen.findByText(`Successfully deleted driver day time card constraint #${id}`);
  await screen.findByRole('link', { name: 'Four-hour minimum' });
  expect(screen.queryByRole('link', { name: /Maximum/ })).toBeNull();
});

test('the list leaves inactive agreements out until their status is chosen', async () => {
  const { user } = await startApp({
    at: TRUCKERS,
    prepare: ({ db }) =>
      db.add('rate-agreements', {
        name: 'Last Year',
        status: 'inactive',
        buyer: 'Broker|1',
        seller: 'Trucker|1',
      }),
  });

  await screen.findByRole('link', { name: /Hauling Rates/ });
  expect(screen.queryByText('Last Year')).toBeNull();
  await pickOption(user, 'Status', 'Inactive');
  await screen.findByText('Last Year');
});

test('an agreement lists all of its rates, or those with the status in its address', async () => {
  const { user, visit, address, night } = await openAgreement((_, rate) => {
    rate.set({ status: 'inactive' });
    return '?rateStatus=active';
  });
  const rates = async () =>
    within(await screen.findByRole('list', { name: 'Rates' })).getAllByRole('link').length;
  const active = await rates();
  expect(screen.queryByRole('link', { name: night.text('name') })).toBeNull();

  await pickOption(user, 'Status of the rates', 'Inactive');
  await screen.findByRole('link', { name: night.text('name') });
  expect(await rates()).toBe(1);

  await visit(`${address}?rateStatus=all`);
  await waitFor(async () => expect(await rates()).toBe(active + 1));
});

test('a rate that a colleague has deleted is gone once the user looks at another status', async () => {
  const { user, night } = await openAgreement();
  const name = night.text('name');
  await screen.findByRole('link', { name });
  night.remove();

  await pickOption(user, 'Status of the rates', 'Active');
  await waitFor(() => expect(screen.queryByRole('link', { name })).toBeNull());
});

test('a price for evenings that holds until 12 ends at midnight, and one until 12/31 at the end of this year', async () => {
  const { user, night } = await openAgreement((id) => `/rates/${id}/edit`);

  await addCriterion(user, 'Latest time of day');
  await user.type(await screen.findByLabelText('Latest time of day'), '12{Tab}');
  await addCriterion(user, 'Latest start');
  await user.type(await screen.findByLabelText('Latest start: date'), '12/31{Tab}');
  await click(user, 'Save');
  await screen.findByRole('button', { name: 'Add Rates' });

  expect(night.one('shift-scope')?.get('minute-max')).toBe(24 * 60 - 1);
  // In June, the last December is nearer than the next one.
  expect(night.one('shift-scope')?.get('start-at-max')).toBe('2027-01-01T05:59:59.999Z');
});

test("a scope takes one of the branch's cost codes, and refuses a distance from no address and an end before its start", async () => {
  const { user, db, night } = await openAgreement((id) => `/rates/${id}/edit`);

  await addCriterion(user, 'Cost codes');
  await user.click(await screen.findByRole('combobox', { name: 'Cost codes' }));
  await user.keyboard('Shop');
  await user.click(await screen.findByRole('option', { name: /Shop Time/ }));
  await screen.findByRole('button', { name: 'Remove T20: Shop Time' });

  await addCriterion(user, 'Job site');
  await user.type(await screen.findByLabelText('Job site within'), '12.5');
  await click(user, 'Save');
  await screen.findByText('Give both an address and a distance');
  await click(user, 'Remove Job site');

  for (const [criterion, day] of [
    ['Earliest start', '1/1/27'],
    ['Latest start', '12/31/26'],
  ] as const) {
    await addCriterion(user, criterion);
    await user.type(await screen.findByLabelText(`${criterion}: date`), `${day}{Tab}`);
  }
  await click(user, 'Save');
  await screen.findByText('Must be after the earliest start');
  await click(user, 'Remove Latest start');
  await click(user, 'Save');
  await screen.findByRole('button', { name: 'Add Rates' });

  expect(night.one('shift-scope')?.get('cost-code-ids')).toEqual(
    db.where('cost-codes', { code: 'T20' }).map(({ id }) => Number(id)),
  );
});

test('where a branch requires the right to edit rates, only a rate editor is offered to change or add any', async () => {
  const { db, visit, address, night, router } = await openAgreement();
  const membership = db.where('broker-memberships', { 'is-rate-editor': true })[0];

  await screen.findByRole('button', { name: 'Add Rates' });
  db.get('broker-settings', 1).set({ 'require-explicit-rate-editing-permission': true });
  membership?.set({ 'is-rate-editor': false });

  for (const form of [`rates/${night.id}/edit`, 'clone']) {
    await visit('/browse/users');
    await visit(`${address}/${form}`);
    await waitFor(() => expect(router.current?.address).toBe(address));
  }
  await screen.findByRole('list', { name: 'Rates' });
  expect(screen.queryByRole('button', { name: 'Add Rates' })).toBeNull();

  membership?.set({ 'is-rate-editor': true });
  await visit('/browse/users');
  await visit(address);
  await screen.findByRole('button', { name: 'Add Rates' });
});

test('a share of 30 is refused where 0.3 is meant', async () => {
  const { app } = await openAgreement();
  const ratioOf = (zeroInterceptRatio: number) =>
    app.use(Store).create('rate-adjustment', { zeroInterceptRatio }).validations.attr('zeroInterceptRatio');

  expect([30, -0.1, 0.3, 1].map((ratio) => ratioOf(ratio).isValid)).toEqual([false, false, true, true]);
});

test('a rate is shown as a colleague has left it, and one that is gone leads back to the agreement', async () => {
  const { app, user, visit, night, address } = await openAgreement();
  await screen.findByRole('link', { name: 'Night paving' });

  night.set({ 'price-per-unit': 131.25 });
  await user.click(screen.getByRole('link', { name: 'Night paving' }));
  await screen.findByText('$131.25');
  await visit(address);
  const link = await screen.findByRole('link', { name: 'Night paving' });
  night.remove();
  await user.click(link);
  await waitFor(() => expect(flashTexts(app)).toContain(`rate (# ${night.id}) is not found.`));
  await waitFor(() => expect(screen.queryByRole('link', { name: 'Night paving' })).toBeNull());
});

test('two colleagues neither add an index to a rate twice, nor the same rates or copies unawares', async () => {
  const { user, visit, db, agreement, night, address } = await openAgreement((id) => `/rates/${id}`);
  const [index] = db.where('cost-indexes', { name: 'Midwest Diesel' });
  const adjustments = () => db.where('rate-adjustments', { rate: night });

  await click(user, 'Add Adjustment');
  await pickOption(user, /^Cost index/, 'Midwest Diesel');
  await user.type(screen.getByLabelText(/^Base index value/), '3.5');
  await user.type(screen.getByLabelText(/^Share of the price/), '0.3');
  db.add('rate-adjustments', { rate: night, 'cost-index': index, 'zero-intercept-value': 3.5 });
  await click(user, 'Create');
  await screen.findByText('This rate now follows Midwest Diesel.');
  expect(adjustments()).toHaveLength(1);
  await click(user, 'Cancel');

  await visit(address);
  await screen.findByRole('link', { name: 'Night paving' });
  await click(user, 'Add Rates');
  await user.click(await screen.findByText('By the hour'));
  await user.type(await screen.findByLabelText(/^Price per unit/), '100');
  db.add('rates', {
    name: 'Day shift',
    rated: agreement,
    status: 'active',
    'price-per-unit': 99,
    'service-type-unit-of-measure': night.one('service-type-unit-of-measure'),
  });
  const countBefore = db.all('rates').length;
  await click(user, 'Save');
  await screen.findByText(/now has "Day shift" at \$99.00/);
  expect(db.all('rates')).toHaveLength(countBefore);
  await click(user, 'Save');
  await dialogCloses();
  expect(db.all('rates')).toHaveLength(countBefore + 1);

  const [trucker, name] = [db.get('truckers', 3), agreement.text('name')];
  await user.click(screen.getByRole('button', { name: 'More actions' }));
  await user.click(await screen.findByRole('menuitem', { name: 'Copy to Organizations' }));
  await user.click(await screen.findByRole('checkbox', { name: trucker.text('company-name') }));
  db.add('rate-agreements', { name, status: 'active', buyer: 'Broker|1', seller: trucker });
  const agreementCount = db.all('rate-agreements').length;
  await click(user, 'Copy to 1 trucker');
  await screen.findByText(/got an agreement .* within the last day/);
  expect(db.all('rate-agreements')).toHaveLength(agreementCount);
});

test('whoever copies an agreement reads which truckers got it weeks ago', async () => {
  const { user, db } = await openAgreement((_, night) => {
    const season = {
      name: 'Season 2027',
      buyer: 'Broker|1',
      'created-at': night.db.calendar.at(-30, '09:00'),
    };
    night.one('rated')?.set(season);
    night.db.add('rate-agreements', { ...season, status: 'active', seller: 'Trucker|3' });
    night.db.add('rate-agreements', { ...season, status: 'inactive', seller: 'Trucker|4' });
    return '';
  });
  const boxOf = (id: number) =>
    screen.findByRole('checkbox', { name: db.get('truckers', id).text('company-name') });

  await click(user, 'More actions');
  await user.click(await screen.findByRole('menuitem', { name: 'Copy to Organizations' }));
  const owner = await boxOf(3);
  await waitFor(() => expect(owner).toHaveAccessibleDescription('Already has "Season 2027"'));
  expect(await boxOf(4)).not.toHaveAccessibleDescription();
});
