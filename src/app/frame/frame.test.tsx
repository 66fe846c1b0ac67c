import { Route } from '@core/router/route';
import { emptyPage, mount, type SidebarEntry } from '@core/router/tree/mount';
import { Store } from '@data/store/store';
import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { LocalSettings } from '@platform/storage/local-settings';
import { GoogleTranslate } from '@platform/translation/google-translate';
import { Translator } from '@platform/translation/translator';
import { hideSidebar } from '@session/layout/sidebar';
import { CUSTOMER, DEVELOPER } from '@session/navigation/perspectives';
import { Session } from '@session/user/session';
import { screen, waitFor, within } from '@testing-library/react';
import { type AppOptions, startApp } from '@testing/start-app';
import { expect, test } from 'vitest';

const HIDING = 'isHidingPrivateInformation';
const CUSTOMER_1 = '/browse/branches/1/customers/1';

class BoardRoute extends Route {
  override behaviours = [hideSidebar()];
}

const DEVELOPER_1 = '/browse/branches/1/developers/1';

const reports = (topics: string[], sidebar: SidebarEntry) =>
  Object.fromEntries(topics.map((topic) => [`quarry-${topic}-report`, { page: emptyPage, sidebar }]));

// A developer's sidebar lists every entry, and a customer's only those of the table.
const quarries = [
  mount(DEVELOPER, {
    quarries: { title: 'Quarries', page: emptyPage, sidebar: { group: 'Other' } },
    'quarries.show': { title: 'North Quarry', page: emptyPage },
    'quarry-map': { page: emptyPage, sidebar: { group: 'Other' } },
    'quarry-secrets': { page: emptyPage, sidebar: { group: 'Other', rights: ['isAdmin'] } },
    'quarry-without-screen': { sidebar: { group: 'Other' } },
  }),
  mount(CUSTOMER, {
    'quarry-board': { page: () => Promise.resolve(BoardRoute), sidebar: { beside: 'Job Sites' } },
    quarries: { title: 'Quarries', page: emptyPage, sidebar: { beside: 'Job Sites' } },
    'quarries.show': { title: 'North Quarry', page: emptyPage },
    'quarry-secrets': { page: emptyPage, sidebar: { beside: 'Job Sites', rights: ['isAdmin'] } },
    ...reports(['dust', 'noise', 'water'], { reportHeading: 'Safety' }),
  }),
];

async function start(options: AppOptions) {
  const started = await startApp({ as: 'planner', at: CUSTOMER_1, mounts: quarries, ...options });
  await started.networkIdle();

  return started;
}

function linksIn(role: 'list' | 'navigation', name: string): string[] {
  const element = screen.queryByRole(role, { name });

  return element
    ? within(element)
        .queryAllByRole('link')
        .map((link) => link.textContent)
    : [];
}

const quarryPages = () => linksIn('list', 'Other').filter((title) => title.startsWith('Quarr'));
const sidebar = () => within(screen.getByRole('navigation', { name: 'Pages' }));

test('the sidebar lists the pages that have a screen and that the user may see, and marks the current one', async () => {
  const { user } = await start({ as: 'admin', at: `${DEVELOPER_1}/quarries/4` });

  expect(quarryPages()).toEqual(['Quarries', 'Quarry Map', 'Quarry Secrets']);
  expect(sidebar().getByRole('link', { current: 'page' })).toHaveTextContent('Quarries');

  await user.click(screen.getByRole('button', { name: 'User menu' }));
  await user.click(screen.getByRole('menuitem', { name: 'Show as non-administrator' }));
  await waitFor(() => expect(quarryPages()).toEqual(['Quarries', 'Quarry Map']));

  await user.click(sidebar().getByRole('link', { name: 'Quarry Map' }));
  await waitFor(() =>
    expect(sidebar().getByRole('link', { current: 'page' })).toHaveTextContent('Quarry Map'),
  );
});

test("a customer who follows a link to their branch's meeting keeps their own pages beside it, and can go back", async () => {
  await start({ as: 'customer', at: '/browse/branches/1/meetings/1' });

  expect(await sidebar().findByRole('link', { name: 'Home' })).toBeVisible();
  expect(sidebar().getByRole('link', { name: 'Tri-Cities Paving' })).toBeVisible();
  expect(screen.getByRole('link', { name: 'Back to Home' })).toBeVisible();
});

test('a page that the table leaves out is on the Overview, linked from the listed one beside it, and marked while open', async () => {
  const { user, router, visit } = await start({});
  const directory = within(screen.getByRole('navigation', { name: 'Page directory' }));
  const openRelated = async () => {
    await user.click(await screen.findByRole('button', { name: 'Related pages' }));
    return screen
      .getAllByRole('menuitem')
      .map((item) => item.textContent)
      .filter((title) => /^(Quarr|Job Sites)/.test(title));
  };

  expect(linksIn('list', 'Planning').slice(0, 2)).toEqual(['Plans', 'Planning Board']);
  expect(sidebar().queryByRole('link', { name: /^Quarr/ })).toBeNull();
  expect(directory.getByRole('link', { name: 'Quarry Dust Report' })).toBeVisible();
  expect(directory.getByRole('heading', { name: 'Safety Reports' })).toBeVisible();

  await user.click(directory.getByRole('link', { name: 'Quarries' }));
  await waitFor(() => expect(sidebar().getByRole('link', { current: 'page' })).toHaveTextContent('Quarries'));
  expect(await openRelated()).toEqual(['Job Sites', 'Quarry Board']);

  await user.click(screen.getByRole('menuitem', { name: 'Job Sites' }));
  await waitFor(() => expect(router.current?.path).toBe(`${CUSTOMER_1}/job-sites`));
  expect(sidebar().queryByRole('link', { name: /^Quarr/ })).toBeNull();
  expect(await openRelated()).toEqual(['Quarries', 'Quarry Board']);

  await user.keyboard('{Escape}');
  await visit(`${CUSTOMER_1}/quarries/4`);
  expect(screen.queryByRole('button', { name: 'Related pages' })).toBeNull();
});

test("a long sidebar starts with only the daily groups open, and keeps the user's choice either way", async () => {
  const many = mount(
    DEVELOPER,
    reports(
      Array.from({ length: 17 }, (_, index) => `pit-${index}`),
      { group: 'Activity' },
    ),
  );
  const { user, visit } = await start({ as: 'admin', at: DEVELOPER_1, mounts: [...quarries, many] });
  const heading = (name: string) => sidebar().getByRole('button', { name });
  const shown = () => ({ activity: linksIn('list', 'Activity').length > 0, other: quarryPages().length > 0 });

  expect(shown()).toEqual({ activity: true, other: false });

  await user.click(heading('Activity'));
  await user.click(heading('Other'));
  await visit(CUSTOMER_1);
  await visit(DEVELOPER_1);
  expect(shown()).toEqual({ activity: false, other: true });
});

test("the pages of a user's profile are listed in the reader's language", async () => {
  const { app } = await start({ at: '/browse/users/me' });

  app.use(Translator).phrases = { Overview: 'Resumen' };
  app.use(GoogleTranslate).changeLocale('es');

  expect(await sidebar().findByRole('link', { name: 'Resumen' })).toBeInTheDocument();
});

test('the entry of the open page loads it again, but not while somebody is typing in it', async () => {
  const { app, user, demo, visit, networkIdle } = await start({ at: '/browse/branches/1/truckers' });
  const pressOpenPage = async () => user.click(await sidebar().findByRole('link', { current: 'page' }));
  const values = { broker: 1, 'is-active': true, 'is-managed': true };
  demo.db.add('truckers', { ...values, 'company-name': 'Aaron Hauling' });

  const stopTyping = app.use(UnsavedWork).add();
  const count = demo.requests.length;
  await pressOpenPage();
  await networkIdle();
  expect(demo.requests).toHaveLength(count);

  stopTyping();
  await pressOpenPage();
  await screen.findByText('Aaron Hauling');

  // This list belongs to its route, and not to a view.
  await visit('/browse/branches/1/material-transactions');
  const ticket = addLiveTicket(demo.db, 'unmatched').text('ticket-number');
  await pressOpenPage();
  await screen.findByText(ticket);
});

test('a page is found and opened by keyboard', async () => {
  const { user, router } = await start({});
  const search = screen.getByRole('searchbox', { name: 'Find a page' });

  await user.type(search, 'nothing like it{Escape}');
  expect(search).toHaveValue('');

  await user.type(search, 'quarry report{ArrowUp}{ArrowDown}{Enter}');
  await waitFor(() => expect(router.current?.path).toBe(`${CUSTOMER_1}/quarry-noise-report`));
});

test('"Most Used" holds the pages opened twice and the pinned ones, until they are removed or reset', async () => {
  const { user } = await start({});
  const search = screen.getByRole('searchbox', { name: 'Find a page' });
  const open = () => user.type(search, 'quarries{Enter}');

  await open();
  expect(linksIn('list', 'Most Used')).toEqual([]);

  await open();
  await user.type(search, 'dust');
  await user.click(screen.getByRole('button', { name: 'Pin Quarry Dust Report to Most Used' }));
  await user.clear(search);
  expect(linksIn('list', 'Most Used')).toEqual(['Quarries', 'Quarry Dust Report']);

  await user.click(screen.getByRole('button', { name: 'Remove Quarries from Most Used' }));
  await open();
  expect(linksIn('list', 'Most Used')).toEqual(['Quarry Dust Report']);

  await user.click(screen.getByRole('button', { name: 'Reset Most Used' }));
  expect(linksIn('list', 'Most Used')).toEqual([]);
});

test("a user's most used pages are in the fast menu, and not in the short sidebar", async () => {
  const { user } = await start({ at: '/browse/users/me' });
  for (const name of ['Meetings', 'Meetings', 'Calendar'])
    await user.click(await sidebar().findByRole('link', { name }));

  expect(linksIn('list', 'Most Used')).toEqual([]);
  expect(screen.queryByRole('button', { name: /Most Used/ })).toBeNull();

  await user.keyboard('{Escape}');
  expect(await screen.findByRole('row', { name: /^Meetings/ })).toBeVisible();
});

test("an administrator can read a page's errors until the next page opens", async () => {
  const { app, demo, user, visit } = await start({ as: 'admin' });
  const toggle = () => screen.queryByRole('button', { name: 'Errors of this page' });
  expect(toggle()).toBeNull();

  demo.faults.add({ path: '/v1/crafts', status: 503, detail: 'Out of order', times: 1 });
  app.use(Store).query('craft').markAsHandled();
  await waitFor(() => expect(toggle()).toBeVisible());
  await user.click(toggle() as HTMLElement);
  expect(screen.getByRole('dialog')).toHaveTextContent('Out of order');

  await user.keyboard('{Escape}');
  await visit(`${CUSTOMER_1}/quarries`);
  expect(toggle()).toBeNull();
});

test('a screen may hide the sidebar, which the user can bring back and which returns on leaving', async () => {
  const { user, visit } = await start({ at: `${CUSTOMER_1}/quarry-board` });
  expect(screen.queryByRole('complementary')).toBeNull();

  await visit(CUSTOMER_1);
  expect(screen.getByRole('complementary')).toBeVisible();

  await visit(`${CUSTOMER_1}/quarry-board`);
  await user.click(screen.getByRole('button', { name: 'Show the sidebar' }));
  expect(screen.getByRole('complementary')).toBeVisible();
});

test.each([
  ['planner', true],
  ['customer', false],
] as const)('the way up leads %s through the branch: %s', async (as, isOffered) => {
  const { demo } = await start({ as, at: `${CUSTOMER_1}/quarries/4` });
  const nameOf = (type: string) => demo.db.get(type, 1).text('company-name');

  await waitFor(() =>
    expect(linksIn('navigation', 'Breadcrumbs').slice(-2)).toEqual([nameOf('customers'), 'Quarries']),
  );
  expect(linksIn('navigation', 'Breadcrumbs')[0]).toBe('Home');
  expect(linksIn('navigation', 'Breadcrumbs').includes(nameOf('brokers'))).toBe(isOffered);
});

test('a followed link leads the focus into the new page, and Tab can skip to the content', async () => {
  const { user } = await start({});

  await user.click(sidebar().getByRole('link', { name: 'Plans' }));
  await waitFor(() => expect(screen.getByRole('main')).toHaveFocus());

  await user.click(document.body);
  await user.tab();
  expect(screen.getByRole('button', { name: 'Skip to content' })).toHaveFocus();
  await user.keyboard('{Enter}');
  expect(screen.getByRole('main')).toHaveFocus();
});

test('the theme is stored with the user', async () => {
  const { user, demo } = await start({});

  await user.click(screen.getByRole('button', { name: 'User menu' }));
  await user.click(screen.getByRole('menuitem', { name: 'Dark theme' }));

  await waitFor(() => expect(demo.db.get('users', 2).text('dark-mode')).toBe('on'));
  expect(document.documentElement.dataset.theme).toBe('dark');
});

test('private information is hidden from the next page on, and not while something is unsaved', async () => {
  const { app, user, page } = await start({});
  const hide = async () => {
    await user.click(screen.getByRole('button', { name: 'User menu' }));
    await user.click(await screen.findByRole('menuitem', { name: 'Hide private information' }));
    return { isHidden: app.use(LocalSettings).isOn(null, HIDING), reloads: page.reloadCount };
  };

  const save = app.use(UnsavedWork).add();
  expect(await hide()).toEqual({ isHidden: false, reloads: 0 });
  expect(screen.getByText('Save or discard your changes first.')).toBeVisible();

  save();
  expect(await hide()).toEqual({ isHidden: true, reloads: 1 });
  expect(screen.queryByText('Private information is hidden.')).toBeNull();
});

test('whoever would lose something by logging out is asked first', async () => {
  const { app, user, page } = await start({});
  const logOut = async (answer: string) => {
    await user.click(screen.getByRole('button', { name: 'User menu' }));
    await user.click(await screen.findByRole('menuitem', { name: 'Log out' }));
    await user.click(await screen.findByRole('button', { name: answer }));
  };
  app.use(UnsavedWork).add();

  await logOut('Go back');
  expect(app.use(Session).isAuthenticated).toBe(true);

  await logOut('Log out');
  await waitFor(() => expect(page.reloadCount).toBe(1));
  expect(app.use(Session).isAuthenticated).toBe(false);
});

test('while private information is hidden, the signed-in user has a made-up name too, also in a masquerade', async () => {
  const { user, demo } = await start({
    as: 'admin',
    prepare: ({ db }) => db.get('users', 1).set({ '_acting-as': '2' }),
    provide: (app) => app.use(LocalSettings).setSetting(null, HIDING, true),
  });

  await user.click(screen.getByRole('button', { name: 'User menu' }));
  const title = within(await screen.findByRole('menu')).getAllByRole('group')[0]?.textContent;
  expect(title).toMatch(/^[A-Z]/);
  expect(screen.getByText(/^Masquerading as/)).toBeVisible();
  expect(document.body).not.toHaveTextContent(demo.db.get('users', 2).text('name'));
});

test("the branch's staff see a customer's accounting number", async () => {
  await startApp({ as: 'planner', at: `${CUSTOMER_1}/job-sites` });

  expect(await screen.findByText(/#C-1041$/)).toBeVisible();
});
