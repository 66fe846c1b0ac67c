import { Admission } from '@core/router/admission';
import { Router } from '@core/router/router';
import { Store } from '@data/store/store';
import type { DemoUser } from '@demo/demo-users';
import { formatDay } from '@lib/dates/format-in-zone';
import { Page } from '@platform/page/page';
import { StandInPage } from '@platform/page/stand-in-page';
import { BrowserStorage } from '@platform/storage/browser-storage';
import { Translator } from '@platform/translation/translator';
import { screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startSession } from '@testing/start-session';
import { expect, test } from 'vitest';
import { IdJump } from './id-jump';
import { RecordSearch } from './record-search';
import { SEARCH_KIND_NAMES, splitKind } from './search-kinds';

test.each([
  ['acme cust', ['customer'], 'acme '],
  ['bob trucker-shift', ['trucker-shift-set'], 'bob '],
  ['cust', ['customer'], ''],
  ['Locust', SEARCH_KIND_NAMES, 'Locust'],
  ['bob truck', SEARCH_KIND_NAMES, 'bob truck'],
  ['abc', SEARCH_KIND_NAMES, 'abc'],
])('"%s" names a kind only by a whole word that fits one', (typed, kinds, text) => {
  expect(splitKind(SEARCH_KIND_NAMES, typed)).toEqual({ kinds, text });
});

test.each(['admin', 'planner'] as const)(
  'every search is one that the server knows, for the %s',
  async (as) => {
    const { app, demo } = await startSession({ as });
    const search = app.use(RecordSearch);

    for (const kind of SEARCH_KIND_NAMES) {
      // The second search also names the records that the first has found.
      for (const text of ['er', 'a']) await search.searchTask.perform(text, kind);
      expect(search.searchTask.serverErrors).toEqual([]);
    }

    const plans = demo.requests.find(({ address }) => address.startsWith('/v1/job-production-plans'));
    expect(plans?.address.includes('user_has_stake')).toBe(as === 'planner');
  },
);

test('a part of its name finds every kind of record that has a name', async () => {
  const { app, demo } = await startApp({ as: 'admin', at: '/browse' });
  const search = app.use(RecordSearch);

  const companies = ['broker', 'customer', 'trucker'] as const;
  for (const kind of [...companies, 'project', 'user', 'material-site', 'material-supplier'] as const) {
    const [row] = demo.db.all(`${kind}s`);
    const name = row?.text(companies.some((each) => each === kind) ? 'company-name' : 'name') ?? '';

    await search.searchTask.perform(name.slice(1, -1), kind);
    expect(search.find(name, kind).map(({ record }) => record.id)).toContain(row?.id);
  }
});

test("a ticket's number leads a trucker's people to their own shift, and the branch to the supplier", async () => {
  const addressFor = async (as: DemoUser) => {
    const { app, demo } = await startApp({ as, at: '/browse' });
    const ticket = demo.db
      .all('material-transactions')
      .find((row) => row.one('trip.tender-job-schedule-shift.accepted-trucker')?.id === '1');
    const search = app.use(RecordSearch);
    await search.searchTask.perform(ticket?.text('ticket-number') ?? '', 'material-transaction');

    const links = search.all('material-transaction').map(({ record }) => record.link);
    return links.map((link) => app.use(Admission).isOpen(link) && app.use(Router).resolve(link)?.address);
  };

  expect(await addressFor('trucker')).toEqual([
    expect.stringMatching(/truckers\/1\/shifts\/\d+\/material-transactions/),
  ]);
  expect(await addressFor('planner')).toEqual([
    expect.stringMatching(/material-suppliers\/\d+\/material-transactions/),
  ]);
});

async function openMenu(options: Parameters<typeof startApp>[0]) {
  const started = await startApp(options);
  await started.user.keyboard('{Escape}');
  const search = await screen.findByRole('combobox', { name: 'Search pages and records' });

  return { ...started, search };
}

test('finds a customer by keyboard, then one of its pages, and keeps it as a shortcut', async () => {
  const { user, demo, router } = await openMenu({ as: 'planner', at: '/browse' });
  const customer = demo.db.get('customers', 1).text('company-name');

  await user.keyboard(customer);
  await screen.findByRole('row', { name: new RegExp(`^${customer}`), selected: true });
  await user.keyboard('{Enter}');
  await waitFor(() => expect(router.current?.path).toBe('/browse/branches/1/customers/1'));

  await user.keyboard('{Escape}job sites');
  await screen.findByRole('row', { name: /^Job Sites/, selected: true });
  await user.keyboard('{Tab}{Enter}');
  const toggles = screen.getAllByRole('button', { name: 'Keep Job Sites as a shortcut', pressed: true });
  expect(toggles).toHaveLength(2);
  expect(toggles).toContain(document.activeElement);

  await user.keyboard('{Enter}');
  expect(screen.queryByRole('button', { name: 'Keep Job Sites as a shortcut', pressed: true })).toBeNull();
});

test('an owner whose firm works with two branches can tell its pages apart, and keeps a shortcut to each', async () => {
  const { user, demo, visit } = await startApp({
    as: 'trucker',
    at: '/browse',
    prepare({ db }) {
      const organization = db.add('truckers', { 'company-name': 'Maldonado Trucking', broker: 2 });
      db.add('trucker-memberships', { user: 4, organization, broker: 2, kind: 'manager' });
    },
  });
  const firms = demo.db.where('truckers', { 'company-name': 'Maldonado Trucking' });
  const names = firms.map((firm) => `Maldonado Trucking (${firm.one('broker')?.text('company-name')})`);
  for (const name of names) await screen.findByRole('link', { name });

  for (const firm of firms) {
    await visit(`/browse/branches/${firm.one('broker')?.id}/truckers/${firm.id}/shifts/management`);
    await user.keyboard('{Escape}');
    await user.click(await screen.findByRole('button', { name: /^Keep Shift Management/, pressed: false }));
    await user.keyboard('{Escape}');
  }

  await visit('/browse');
  await user.keyboard('{Escape}');
  for (const name of names) await screen.findByRole('link', { name: `Shift Management ${name}` });
});

test("a page is found by its title in the reader's language, also where its accent is left out", async () => {
  const { user } = await openMenu({
    as: 'driver',
    at: '/browse',
    prepare({ db }) {
      const language = db.where('languages', { code: 'es' })[0]?.id;
      for (const spoken of db.all('user-languages')) spoken.set({ language });
    },
    provide: (app) => (app.use(Translator).phrases = { 'Submit Location': 'Enviar ubicación' }),
  });

  await user.keyboard('ubicacion');
  expect(await screen.findByRole('row', { name: /^Enviar ubicación/ })).toBeVisible();
});

test("a developer's people find its projects, and their pages, under their own organization", async () => {
  const { user, demo, router } = await openMenu({ as: 'developer', at: '/browse' });
  const project = demo.db.get('projects', 1).text('name');

  await user.keyboard('margin matrix');
  expect(await screen.findByRole('row', { name: /^Margin Matrix/ })).toBeVisible();

  await user.clear(screen.getByRole('combobox', { name: 'Search pages and records' }));
  await user.keyboard(project);
  await screen.findByRole('row', { name: new RegExp(`^${project}`), selected: true });
  await user.keyboard('{Enter}');
  await waitFor(() => expect(router.current?.path).toBe('/browse/branches/1/developers/1/projects/1'));
});

test("a supplier's page opens at once for whoever has one supplier", async () => {
  const { user, router } = await openMenu({ as: 'supplier', at: '/browse' });

  await user.keyboard('demand forecast');
  await screen.findByRole('row', { name: /^Material Demand Forecast/, selected: true });
  await user.keyboard('{Enter}');

  await waitFor(() =>
    expect(router.current?.path).toMatch(/material-suppliers\/1\/material-demand-forecast$/),
  );
});

test('the pages that the user opens most have a heading of their own', async () => {
  const { user, visit, router } = await startApp({ as: 'planner', at: '/browse/branches/1/customers/1' });
  const sidebar = screen.getByRole('searchbox', { name: 'Find a page' });
  await user.type(sidebar, 'job sites{Enter}');
  // The page takes the focus when it arrives.
  await waitFor(() => expect(router.current?.path).toMatch(/job-sites$/));
  await user.type(sidebar, 'job sites{Enter}');
  await visit('/browse/branches/1/customers/1');
  await user.click(document.body);
  await user.keyboard('{Escape}');

  const rows = within(await screen.findByRole('grid', { name: 'Results' })).getAllByRole('row');
  const heading = rows.findIndex((row) => row.textContent === 'Most Used');
  expect(rows[heading + 1]).toHaveTextContent('Job Sites');
});

test('what is no page of the sidebar is searched for everywhere', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1' });
  const customer = demo.db.get('customers', 1).text('company-name');

  await user.type(screen.getByRole('searchbox', { name: 'Find a page' }), customer);
  await user.click(screen.getByRole('button', { name: 'Search Everywhere' }));

  await screen.findByRole('row', { name: new RegExp(`^${customer}`) });
});

test('with Ctrl held, a result opens in a new window', async () => {
  const { app, user, demo, router } = await openMenu({ as: 'planner', at: '/browse' });
  const customer = demo.db.get('customers', 1).text('company-name');

  await user.keyboard(customer);
  await screen.findByRole('row', { name: new RegExp(`^${customer}`), selected: true });
  await user.keyboard('{Control>}{Enter}{/Control}');

  const page = app.use(Page);
  expect(page instanceof StandInPage && page.opened).toEqual([
    { address: 'https://client.test/#/browse/branches/1/customers/1', target: '_blank' },
  ]);
  expect(router.current?.path).toBe('/browse');
});

const stored = (shortcut: object) =>
  JSON.stringify({
    shortcuts: [{ title: 'A', subtitle: '', route: 'browse', baseRouteParams: [], ...shortcut }],
  });

test.each([
  [stored({}), 1],
  [stored({ userId: 'somebody else' }), 0],
  [stored({ route: 'browse.gone' }), 0],
  ['{"shortcuts":[null]}', 0],
  ['{"shortcuts":7}', 0],
  ['{oops', 0],
])("of stored shortcuts, it shows neither damaged ones nor another user's: %s", async (text, count) => {
  const { app, user } = await startApp({ as: 'planner', at: '/browse' });
  app.use(BrowserStorage).setItem('storage:fast-menu', text);

  await user.keyboard('{Escape}');
  await screen.findByRole('combobox', { name: 'Search pages and records' });
  expect(screen.queryAllByText('Shortcuts')).toHaveLength(count);
});

test('opens a record by its id, from the side that suits it, and says so when there is none', async () => {
  const { user, demo, router } = await openMenu({ as: 'planner', at: '/browse' });
  const jump = (label: RegExp) => user.click(screen.getByRole('button', { name: label }));

  await user.keyboard('jump to{Enter}abc');
  await jump(/^Time Card/);
  expect(await screen.findByText("Couldn't find a Time Card with id abc!")).toBeVisible();

  for (const [type, label, path] of [
    ['time-cards', /^Time Card/, /time-cards/],
    ['tender-job-schedule-shifts', /^Shift/, /shifts/],
    ['material-transactions', /^Material Transaction \d/, /material-transactions/],
    ['tenders', /^Tender/, /tenders/],
    ['rate-agreements', /^Rate Agreement/, /rate-agreements/],
    ['rates', /^Rate \d/, /rates|tenders/],
  ] as const) {
    const { id } = demo.db.all(type)[0] ?? { id: '' };
    if (!screen.queryByRole('combobox', { name: 'Search pages and records' }))
      await user.keyboard('{Escape}');
    const search = await screen.findByRole('combobox', { name: 'Search pages and records' });
    await user.clear(search);
    await user.type(search, id);
    await jump(label);
    await waitFor(() => expect(router.current?.path).toMatch(path));
    expect(router.current?.path).toMatch(new RegExp(`/${id}(/|$)`));
  }
});

test('a half-typed question outlasts a page that was on its way and a change of the query, but no later page', async () => {
  const { user, router, visit } = await startApp({ as: 'planner', at: '/browse' });
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  const removeGate = router.addGate(() => arrival);
  router.visit('/browse/branches/1/customers/1');

  await user.keyboard('{Escape}');
  const search = await screen.findByRole('combobox', { name: 'Search pages and records' });
  await user.keyboard('who dri');
  arrive();
  await waitFor(() => expect(router.current?.path).toBe('/browse/branches/1/customers/1'));
  removeGate();
  await visit('/browse/branches/1/customers/1?tab=2');
  expect(search).toHaveValue('who dri');

  await visit('/browse/branches/1');
  expect(search).not.toBeInTheDocument();
});

test('pages that match the text stand before the records', async () => {
  const { user } = await openMenu({
    at: '/browse',
    prepare: ({ db }) => db.get('customers', 1).set({ 'company-name': 'Invoices & Sons' }),
  });

  await user.keyboard('invoices');
  await screen.findByRole('row', { name: /^Invoices & Sons/ });
  const groups = screen.getAllByRole('columnheader').map(({ textContent }) => textContent);
  expect(groups.filter((group) => group === 'Pages' || group === 'Top Hits')).toEqual(['Pages', 'Top Hits']);
});

test('a page is chosen first and then its organization; an administrator can act as a user who was found', async () => {
  const { user, demo } = await openMenu({ at: '/browse' });

  await user.keyboard('invoices');
  await user.click((await screen.findAllByRole('button', { name: /^Invoices.*customer/ }))[0] as HTMLElement);
  const customer = demo.db.get('customers', 1).text('company-name');
  await user.keyboard(customer);
  const row = await screen.findByRole('row', { name: new RegExp(`^${customer}`) });
  expect(within(row).getByRole('link')).toHaveAttribute(
    'href',
    expect.stringMatching(/customers\/1\/invoices/),
  );

  await user.keyboard('{Escape}');
  const name = demo.db.get('users', 3).text('name');
  await user.keyboard(name);
  expect(await screen.findByRole('button', { name: `Masquerade as ${name}` })).toBeVisible();
});

test('the forms that its hints name are found by whoever may use them', async () => {
  const { user } = await openMenu({ as: 'planner', at: '/browse/branches/1' });

  await user.keyboard('new plan');
  await user.click(await screen.findByRole('button', { name: /^New Plan/ }));
  await user.keyboard('Tri-Cities');
  const customer = within(await screen.findByRole('row', { name: /^Tri-Cities/ }));
  expect(customer.getByRole('link')).toHaveAttribute('href', expect.stringMatching(/plans\/new$/));
});

test.each([
  ['trucker', true],
  ['driver', false],
] as const)('new memberships are found by a %s: %s', async (as, isManager) => {
  const { user } = await openMenu({ as, at: '/browse' });

  await user.keyboard('new memberships');
  if (isManager) expect(await screen.findByRole('link', { name: /^New Memberships/ })).toBeVisible();
  else await screen.findByText('Nothing found');
});

test('the tickets of one plant open from the menu, and not those of all its supplier’s plants', async () => {
  const { user, demo, router } = await openMenu({ as: 'planner', at: '/browse' });
  const [plant] = demo.db.all('material-sites');
  const name = plant?.text('name') ?? '';

  await user.keyboard('tickets');
  await user.click(await screen.findByRole('button', { name: /^Tickets.*material site/ }));
  await user.keyboard(name);
  await user.click(await screen.findByRole('link', { name: new RegExp(`^${name}`) }));
  await waitFor(() => expect(router.current?.query['material-site']).toBe(plant?.id));
});

test('a shortcut to the tickets of one plant opens only these', async () => {
  const { user, router, visit } = await openMenu({
    as: 'planner',
    at: '/browse/branches/1/material-suppliers/1/material-sites/1',
  });

  await user.keyboard('tickets');
  await screen.findByRole('row', { name: /^Tickets/, selected: true });
  await user.keyboard('{Tab}{Enter}');
  await visit('/browse');
  await user.keyboard('{Escape}');
  await user.click(await screen.findByRole('link', { name: /^Tickets/ }));
  await waitFor(() => expect(router.current?.query['material-site']).toBe('1'));
});

test("the monitoring of today's plan is found by its name", async () => {
  const { user, demo, router } = await openMenu({ as: 'planner', at: '/browse' });
  const plan = demo.db
    .where('job-production-plans', { 'start-on': demo.db.calendar.today })
    .find((each) => each.text('job-name'));

  await user.keyboard('kelmora');
  await user.click(await screen.findByRole('button', { name: /^Kelmora/ }));
  await user.keyboard(plan?.text('job-name') ?? '');
  await user.click(await screen.findByRole('link', { name: new RegExp(`^${plan?.text('job-name') ?? ''}`) }));
  await waitFor(() => expect(router.current?.query.planId).toBe(plan?.id));
});

test('a mix design is found by a description of several words, or by a component', async () => {
  const { store } = await startSession({ as: 'planner' });
  const design = store.create('quick-menu.search.material-mix-design', {
    description: 'North Plant Hot Mix',
    mix: [{ materialTypeId: '512', quantity: 1 }],
  });

  expect(['hotmix', '512', 'coldmix'].map((text) => design.matches(text))).toEqual([true, true, false]);
});

test('a user of whom only the name is held is still asked for, and then found by their number', async () => {
  const { app, demo } = await startApp({ at: '/browse' });
  const row = demo.db.all('users').find((user) => user.text('mobile-number').length >= 10);
  const number = row?.text('mobile-number') ?? '';
  const search = app.use(RecordSearch);

  await app
    .use(Store)
    .query('quick-menu.search.user', { filter: { id: row?.id }, fields: { users: 'name' } });
  expect(search.find(number, 'user')).toEqual([]);
  await search.searchTask.perform(number, 'user');
  expect(search.find(number, 'user').map(({ record }) => record.id)).toContain(row?.id);
});

test('with thousands of held records the address stays short, and leaves out those that fit the text', async () => {
  const { app, demo } = await startApp({ at: '/browse' });
  for (let index = 0; index < 1200; index++)
    demo.db.add('material-suppliers', { name: `Viaduct ${index}`, broker: 1, 'is-active': true });
  const search = app.use(RecordSearch);
  await search.searchTask.perform('viaduct', 'material-supplier');
  expect(search.find('viaduct', 'material-supplier')).toHaveLength(1200);

  await search.searchTask.perform('viaduct 1199', 'material-supplier');
  const address = demo.requests.at(-1)?.address ?? '';
  expect(encodeURI(address).length).toBeLessThan(8000);
  const [match] = search.find('viaduct 1199', 'material-supplier');
  expect(new URL(address, 'http://demo').searchParams.get('filter[not-id]')?.split(',')).toContain(
    match?.record.id,
  );
});

test('a page about a person opens at once for whoever may not search for people', async () => {
  const { user, router } = await openMenu({ as: 'driver', at: '/browse' });

  await user.keyboard('calendar');
  await screen.findByRole('row', { name: /^Calendar/, selected: true });
  await user.keyboard('{Enter}');

  await waitFor(() => expect(router.current?.path).toBe('/browse/users/5/calendar'));
});

test('the menu lists no company whose pages are closed to the user, and an id of theirs leaves the page as it is', async () => {
  const { app, demo, router } = await startApp({ as: 'trucker', at: '/browse/users/4/calendar' });
  const others = demo.db
    .all('tender-job-schedule-shifts')
    .find((shift) => shift.one('tender.seller')?.reference === 'Trucker|2');
  const records = app.use(RecordSearch);

  for (const kind of ['trucker', 'material-transaction'] as const)
    await records.searchTask.perform('a', kind);
  expect(records.all('trucker').map(({ record }) => record.id)).toEqual(['1']);
  expect(records.all('material-supplier')).toEqual([]);
  // They are loaded all the same, and the server need not send them again.
  expect(records.loadedIds('trucker', 'a').length).toBeGreaterThan(1);

  const hasOpened = await app.use(IdJump).jumpTask.perform('tender-job-schedule-shift', others?.id ?? '');
  expect(hasOpened).toBe(false);
  expect(flashTexts(app)).toEqual(['You do not have permission to view that screen.']);
  expect(router.current?.path).toBe('/browse/users/4/calendar');
});

test('the morning after, a job that goes on is found by its plan of today first, and that of yesterday names its day', async () => {
  const { app, demo, clock } = await startApp({ as: 'admin', at: '/browse' });
  const { calendar } = demo.db;
  const addPlan = (inDays: number) =>
    demo.db.add('job-production-plans', {
      customer: 1,
      'job-name': 'Quarry Lane',
      'job-number': 'Q-1',
      'start-on': calendar.day(inDays),
    }).id;
  const [first, second] = [addPlan(0), addPlan(1)];
  const yesterday = formatDay(calendar.day(0), 'ddd, MMM D');

  const search = app.use(RecordSearch);
  const found = () => search.find('Quarry Lane').map(({ record }) => [record.id, record.subtitle]);
  const customer = demo.db.get('customers', 1).text('company-name');
  await search.searchTask.perform('Quarry Lane');
  expect(found()).toEqual([[first, customer]]);

  clock.advance(24 * 3_600_000);
  await search.searchTask.perform('Quarry Lane');
  expect(found()).toEqual([
    [second, customer],
    [first, `${customer} · ${yesterday}`],
  ]);
});
