import { assign } from '@core/reactive/assign';
import { addPlan } from '@demo/domains/plans/add-plan';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const JOB_SITES = '/browse/branches/1/customers/1/job-sites';

/** Starts at `path` under the job sites, with site 901 active, 902 inactive and 903 another customer's. */
async function start(path: string, options?: AppOptions) {
  const started = await startApp({
    as: 'planner',
    at: `${JOB_SITES}${path}`,
    prepare({ db }) {
      db.add('job-sites', { id: 901, name: 'Elm Court', address: '1 Zinnia Way', customer: 1 });
      db.add('job-sites', {
        id: 902,
        name: 'Old Yard',
        address: '2 Zinnia Way',
        customer: 1,
        'is-active': false,
      });
      db.add('job-sites', { id: 903, name: 'Far Field', address: '3 Zinnia Way', customer: 2 });
    },
    ...options,
  });
  await started.networkIdle();

  return started;
}

function listedNames(): string[] {
  const links = within(screen.getByRole('list', { name: 'Job sites' })).getAllByRole('link');

  return links.map((link) => link.textContent).toSorted();
}

const nameField = () => screen.findByRole('textbox', { name: 'Name' });
const button = (name: string) => screen.getByRole('button', { name });

test.each([
  ['', ['Elm Court']],
  ['&is-active=false', ['Old Yard']],
  ['&is-active=all', ['Elm Court', 'Old Yard']],
])("the list finds the customer's sites by address%s", async (query, names) => {
  await start(`?name-or-address=zinnia${query}`);

  await waitFor(() => expect(listedNames()).toEqual(names));
});

test('the list waits for as long as a busy server asks, and then shows its rows', async () => {
  const askedAt: number[] = [];
  await startApp({
    as: 'planner',
    at: JOB_SITES,
    prepare({ db, faults }) {
      db.add('job-sites', { name: 'Elm Court', customer: 1 });
      faults.add({ path: '/v1/job-sites', status: 429, retryAfter: 1, times: 1 });

      const intercept = faults.intercept.bind(faults);
      faults.intercept = (method, address) => {
        if (address.includes('/v1/job-sites')) askedAt.push(Date.now());
        return intercept(method, address);
      };
    },
  });

  expect(await screen.findByRole('link', { name: /Elm Court/ })).toBeVisible();
  expect((askedAt[1] ?? 0) - (askedAt[0] ?? 0)).toBeGreaterThan(990);
});

test('the search screen narrows the list', async () => {
  const { user } = await start('/search');

  await user.type(screen.getByRole('textbox', { name: 'Name or Address' }), 'elm court{Enter}');
  await waitFor(() => expect(listedNames()).toEqual(['Elm Court']));
});

test("a name is refused when the customer has it already, but may be another customer's", async () => {
  const { user, demo } = await start('/901/edit');
  const name = await nameField();

  await user.clear(name);
  await user.type(name, 'Old Yard{Enter}');
  await waitFor(() => expect(name).toHaveAccessibleDescription(/must be unique per customer/));

  await user.clear(name);
  await user.type(name, 'Far Field{Enter}');
  expect(await screen.findByRole('heading', { name: 'Far Field' })).toBeVisible();
  expect(demo.db.get('job-sites', 901).text('name')).toBe('Far Field');
});

test('a name that a colleague has changed meanwhile is told at its field, and replaced only by the next save', async () => {
  const { user, demo } = await start('/901/edit');
  const site = demo.db.get('job-sites', 901);
  site.set({ name: 'Elm Plaza' });

  await user.type(await nameField(), ' North');
  await user.click(button('Save'));
  await waitFor(async () =>
    expect(await nameField()).toHaveAccessibleDescription(/^Somebody else .*“Elm Plaza”/s),
  );
  expect(screen.queryByRole('alert')).toBeNull();

  await user.click(button('Save'));
  await waitFor(() => expect(site.text('name')).toBe('Elm Court North'));
});

test('leaving a form drops what was not saved', async () => {
  const { user, store, visit } = await start('/901/edit');
  await user.type(await nameField(), ' North');

  await visit(`${JOB_SITES}/new`);
  await waitFor(async () => expect(await nameField()).toHaveValue(''));
  await visit(JOB_SITES);

  expect(store.peek('job-site', '901')?.name).toBe('Elm Court');
  expect(store.peekAll('job-site').filter((site) => site.isNew)).toEqual([]);
});

test('an active site can be saved straight into a new plan, an inactive one cannot', async () => {
  const { user, router } = await start('/902/edit');
  await nameField();
  expect(screen.queryByRole('button', { name: 'Save and New Plan' })).toBeNull();

  await user.click(screen.getByRole('checkbox', { name: 'Active' }));
  await user.click(button('Save and New Plan'));

  expect(await screen.findByText('Job Site saved!')).toBeVisible();
  await waitFor(() =>
    expect(router.current?.address).toMatch(/job-production-plans\/new\?selectedJobSiteId=902$/),
  );
});

test('coming plans are offered new routes to a pin that was corrected, one by one', async () => {
  const { store, user, demo } = await start('/901/edit');
  const { db } = demo;
  const addComing = () =>
    addPlan(db.get('job-sites', 901), { 'start-on': db.calendar.day(3) }).set({
      'driving-minutes-per-cycle': 999,
    });
  const [refused, plan] = [addComing(), addComing()];
  const path = `/v1/job-production-plans/${refused.id}`;
  demo.faults.add({ method: 'PATCH', path, status: 422, detail: 'Locked' });
  const segment = db.add('job-production-plan-segments', {
    'job-production-plan': plan,
    'selected-google-route': [{ overview_polyline: 'there' }, null],
  });
  await nameField();
  act(() => {
    const site = store.peek('job-site', '901');
    if (site) assign(site, { addressLatitude: '41.9', addressLongitude: '-87.7' });
  });

  await user.click(button('Save'));
  await screen.findByText(/of 2 coming plans still lead/);
  await user.click(button('Update'));
  await waitFor(() => expect(plan.number('driving-minutes-per-cycle')).not.toBe(999));
  expect(segment.get('selected-google-route')).toBeNull();
  await screen.findByText(/of 1 coming plan still lead/);
});

test('machines that no lowboy has on its trip yet will be brought to the corrected pin', async () => {
  const { store, user, demo } = await start('/2/edit');
  const { db } = demo;
  const name = db.get('job-sites', 2).text('name');
  const [onTrip, waiting] = [true, false].map((isOnTrip) =>
    db
      .all('equipment-movement-requirements')
      .filter((move) => (move.text('destination-at-max') || '') > db.calendar.day(1))
      .filter((move) => move.one('destination')?.text('name') === name)
      .find((move) => move.many('stop-requirements').length > 0 === isOnTrip),
  );
  const former = waiting?.one('destination');
  await nameField();
  act(() => {
    const site = store.peek('job-site', '2');
    const pin = { addressLatitude: '41.5', addressLongitude: '-88.5' };
    if (site) assign(site, { ...pin, skipAddressGeocoding: true, addressLockingPending: true });
  });

  await user.click(button('Save'));
  await waitFor(() => expect(waiting?.one('destination')?.get('latitude')).toBe('41.5'));
  expect(onTrip?.one('destination')).toBe(former);
  await screen.findByText(/^Still planned as for the former place/);
});

test('a refused delete stays on the screen, and a granted one leads to the list. An old link says that the site was deleted', async () => {
  const { user, demo, router, visit } = await start('/901/destroy');
  demo.faults.add({ method: 'DELETE', path: '/v1/job-sites', status: 422, detail: 'It is in use', times: 1 });

  await user.click(await screen.findByRole('button', { name: 'Delete Job Site' }));
  expect(await screen.findByText('It is in use')).toBeVisible();

  await user.click(button('Delete Job Site'));
  await waitFor(() => expect(router.current?.path).toBe(JOB_SITES));
  expect(demo.db.all('job-sites').map((site) => site.id)).not.toContain('901');

  await visit(`${JOB_SITES}/901`);
  expect(await screen.findByText('It may have been deleted.')).toBeVisible();
});

test('a new site takes the address of the material site that it is tied to, also after a wrong pick', async () => {
  const { user, demo } = await start('/new');
  const [wrong, plant] = [demo.db.get('material-sites', 1), demo.db.get('material-sites', 2)];

  await user.type(await nameField(), 'Plant Yard');
  await pickOption(user, 'Material site', new RegExp(wrong.text('name')));
  await pickOption(user, 'Material site', new RegExp(plant.text('name')));
  await user.click(button('Save'));

  await screen.findByRole('heading', { name: 'Plant Yard' });
  const [site] = demo.db.where('job-sites', { name: 'Plant Yard' });
  expect(site?.one('material-site')).toBe(plant);
  for (const name of ['address', 'address-latitude']) expect(site?.text(name)).toBe(plant.text(name));
});

test("a plan's form adds a missing site under the site's own rules", async () => {
  const { user, demo, visit } = await start('');
  await visit('/browse/branches/1/customers/1/job-production-plans/new');

  await user.click(await screen.findByRole('combobox', { name: 'Job site' }));
  await user.keyboard('Old Yard');
  await user.click(await screen.findByRole('option', { name: /Old Yard/ }));
  await user.click(await screen.findByRole('button', { name: "Use the customer's address" }));
  await user.click(button('Save and Add To Plan'));
  await screen.findAllByText(/must be unique per customer/);
  expect(demo.requests.filter(({ method }) => method === 'POST')).toEqual([]);

  await user.type(await nameField(), ' East{Enter}');
  await waitFor(() =>
    expect(screen.getByRole('combobox', { name: 'Job site' })).toHaveTextContent('Yard East'),
  );
  expect(demo.db.all('job-sites').at(-1)?.text('address')).toBe(
    demo.db.get('customers', 1).text('company-address'),
  );
});

test('a saved site is shown although its reload is dropped', async () => {
  const { user, demo, router } = await start('/901/edit');
  // The first GET belongs to the save itself, so the fault hits the second one.
  demo.faults.add({ method: 'GET', path: '/v1/job-sites/901', drop: true, after: 1, times: 1 });

  await user.type(await screen.findByRole('textbox', { name: 'Notes' }), 'Gate 4');
  await user.click(screen.getByRole('button', { name: 'Save' }));

  await waitFor(() => expect(router.current?.path).toBe(`${JOB_SITES}/901`));
  expect(await screen.findByText('Saved, but this page may be out of date')).toBeVisible();
});
