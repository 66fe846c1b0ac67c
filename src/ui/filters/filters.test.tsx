import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { Outlet } from '@core/router/outlet';
import { Route } from '@core/router/route';
import { routeView } from '@core/router/route-view';
import { Router } from '@core/router/router';
import { mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import { AppContext } from '@core/services/use-service';
import { QueryAll } from '@data/loading/query-all';
import { LocalSettings } from '@platform/storage/local-settings';
import { StatusFiltersSettings } from '@spare/filters/status-filters-settings';
import { act, render, screen as page, waitFor } from '@testing-library/react';
import { userEvent } from '@testing-library/user-event';
import { platformApp } from '@testing/platform-app';
import { renderKit } from '@testing/render-kit';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { BulkStatusChangeSelector } from './bulk-status-change-selector';
import { filteredScreen } from './filtered-screen';
import { filters } from './filters';
import { ListFilters } from './list-filters';
import { RecordTitle } from './record-title';
import { searchView } from './search-view';

class TermsScreen extends filteredScreen({
  nameOrAddress: filters.search({ sentAs: 'q' }),
  isActive: filters.yesNo({ default: 'true' }),
  status: filters.choice({ options: ['approved', 'rejected'], default: 'all', isMultiple: true }),
  startOn: filters.dayRange({
    label: 'Dates',
    end: 'endOn',
    hasSteps: true,
    presets: () => [{ label: 'May', startOn: '2026-05-01', endOn: '2026-05-31' }],
  }),
  endOn: filters.day(),
  dueOn: filters.day(),
  customer: filters.record({ model: 'customer', attribute: 'companyName' }),
  statusLabel: { sentAs: false },
  tab: { isIgnored: true, sentAs: false },
}) {}

async function openList(query = '') {
  const loads: object[] = [];
  const changes: string[] = [];

  class TermsRoute extends Route {
    override screen = this.screenState(TermsScreen);
    override modelTask = { start: () => void loads.push(this.screen.filter), cancelAll() {} };
  }

  const List = routeView(TermsRoute, ({ screen }) => (
    <ListFilters screen={screen} onChangeParam={(name) => void changes.push(`${name} ${screen.endOn}`)} />
  ));
  const routes = mount('about', {
    'glossary-terms': () => Promise.resolve({ List }),
    'glossary-terms.search': () => Promise.resolve({ Search: searchView(TermsScreen) }),
  });

  const { app } = platformApp();
  app
    .provide(RouteTree, () => RouteTree.from({ names: ['login'], mounts: [routes] }))
    .provide(RouterHistory, () => new MemoryHistory(app, `/about/glossary-terms${query}`));

  const router = app.use(Router);
  router.start();
  await router.settled();
  render(
    <AppContext value={app}>
      <Outlet />
    </AppContext>,
  );

  const list = router.screenFor('about.glossary-terms', TermsScreen);
  return { router, list, loads, changes, user: userEvent.setup() };
}

test.each([
  ['', { isActive: true }, false, false],
  ['?tab=map&status-label=x', { isActive: true }, false, false],
  ['?is-active=all', {}, true, true],
  ['?is-active=all&name-or-address=all', { q: 'all' }, true, false],
  [
    '?is-active=false&status=approved,rejected',
    { isActive: false, status: 'approved,rejected' },
    true,
    false,
  ],
])('the address "%s" becomes the filter %o', async (query, filter, isFiltered, showsAll) => {
  const { list, loads } = await openList(query);

  expect(loads).toEqual([filter]);
  expect(list.isFiltered).toBe(isFiltered);
  expect(list.showsAll).toBe(showsAll);
  expect(list.searchParams).toEqual(['nameOrAddress', 'isActive', 'status', 'startOn', 'dueOn', 'customer']);
});

test('the bar changes, clears and resets filters', async () => {
  const { router, loads, user } = await openList();

  await user.click(page.getByRole('button', { name: 'Clear Is Active' }));
  await user.click(page.getByRole('combobox', { name: 'Status' }));
  await user.click(page.getByRole('option', { name: 'Approved' }));
  await user.keyboard('{Escape}');
  expect(router.current?.query).toEqual({ 'is-active': 'all', status: 'approved' });

  await user.click(await page.findByRole('button', { name: 'Reset' }));
  await waitFor(() => expect(loads).toEqual([{ isActive: true }, {}, { status: 'approved' }, loads[0]]));
});

test('on paper the bar says what the list covers, and nothing of filters that restrict nothing', async () => {
  await openList('?start-on=2026-05-01&end-on=2026-05-31');
  const isOnPaper = (name: string) => !page.getByRole('combobox', { name }).closest('.print\\:hidden');

  expect(['Is Active', 'Dates', 'Status'].map(isOnPaper)).toEqual([true, true, false]);
  expect(page.getByRole('combobox', { name: 'Dates' })).toHaveTextContent('May (May 1 – May 31, 2026)');
});

test('a range sets both its days in one load, and a chip takes its filter off', async () => {
  const { loads, changes, user } = await openList('?is-active=all&customer=none');
  const may = { startOn: '2026-05-01', endOn: '2026-05-31' };

  await user.click(page.getByRole('combobox', { name: 'Dates' }));
  await user.click(page.getByRole('button', { name: 'May' }));
  await user.click(await page.findByRole('button', { name: 'Remove Customer: None' }));

  await waitFor(() => expect(loads).toEqual([{ customer: 'none' }, { ...may, customer: 'none' }, may]));
  expect(changes).toEqual(['startOn 2026-05-31', 'customer 2026-05-31']);
});

test('a single day can be left for the next one, and a range cannot', async () => {
  const { loads, user } = await openList('?is-active=all&start-on=2026-05-31&end-on=2026-05-31');

  await user.click(page.getByRole('button', { name: 'Next day' }));
  await waitFor(() => expect(loads.slice(1)).toEqual([{ startOn: '2026-06-01', endOn: '2026-06-01' }]));
  await user.click(page.getByRole('combobox', { name: 'Dates' }));
  await user.click(page.getByRole('button', { name: 'May' }));
  await waitFor(() => expect(page.queryByRole('button', { name: 'Next day' })).toBeNull());
});

test('a day that was tomorrow when it was chosen can be reset once it is today', async () => {
  let today = '2026-06-01';
  class DayScreen extends filteredScreen({ day: filters.day({ default: () => today }) }) {}
  const { router, list } = await openList();
  const screen = new DayScreen(router, list.node);

  screen.day = '2026-06-02';
  today = '2026-06-02';
  expect(screen.isChanged('day')).toBe(true);

  screen.resetQuery('day');
  expect(screen.isChanged('day')).toBe(false);
});

test("the search screen opens with the list's values, takes its own back, and resets both", async () => {
  const { router, list, loads, user } = await openList('?is-active=false');
  const openSearch = () => {
    act(() => router.visit(page.getByRole('link', { name: 'Search' }).getAttribute('href') ?? ''));
    return page.findByRole('textbox', { name: 'Name Or Address' });
  };

  await user.type(await openSearch(), 'Elm St{Enter}');
  await page.findByRole('searchbox');
  expect(loads.at(-1)).toEqual({ q: 'Elm St', isActive: false });

  const name = await openSearch();
  await user.click(page.getByRole('button', { name: 'Reset' }));
  expect([list.nameOrAddress, list.isActive]).toEqual(['', 'true']);
  expect(name).toHaveValue('');
});

test('the search screen does not search without a day that it cannot read', async () => {
  const { router, user } = await openList();
  act(() => router.visit('/about/glossary-terms/search'));
  const go = await page.findByRole('button', { name: 'Go' });
  const day = page.getByRole('textbox', { name: 'Due On' });

  await user.type(day, '13/28');
  await user.click(go);
  await router.settled();
  expect(day).toBeInvalid();
  expect(day).toHaveFocus();

  await user.clear(day);
  await user.keyboard('2024-12-28{Enter}');
  await waitFor(() => expect(router.current?.address).toBe('/about/glossary-terms?due-on=2024-12-28'));
});

test('an inverted setting is on until it is set', async () => {
  const settings = [{ value: 'hideDone', label: 'Done', isCheckboxInverted: true }];
  const { app, user } = renderKit(<StatusFiltersSettings settingsGroup="plans" settings={settings} />);

  await user.click(page.getByRole('switch', { name: 'Done', checked: true }));

  expect(app.use(LocalSettings).isOn('plans', 'hideDone')).toBe(true);
  expect(page.getByRole('switch')).not.toBeChecked();
});

test('an action chosen for one status never applies to another', async () => {
  const items = ['submitted', null, 'approved', 'submitted'].map((status) => ({ status }));
  const { user } = renderKit(
    <BulkStatusChangeSelector
      items={items}
      groupByStatus="status"
      actionsFor={() => [{ value: 'scrap', label: 'Scrap' }]}
    >
      {(change) => `${change.action} ${change.items.length} ${change.status}`}
    </BulkStatusChangeSelector>,
  );

  await user.click(page.getByRole('combobox'));
  await user.click(page.getByRole('option'));
  expect(page.getByText('scrap 2 submitted')).toBeVisible();

  await user.click(page.getByRole('radio', { name: 'Approved (1)' }));
  expect(page.queryByText(/^scrap/)).toBeNull();
});

test.each([
  ['in_review', 'In Review'],
  ['17', 'Selected'],
  ['Customer|17', 'Selected'],
])('a choice of "%s" that is no longer offered reads "%s"', async (value, label) => {
  const { list } = await openList();
  const props = { label: 'Kind', value, blankLabel: 'All', isClearable: true, isLabelHidden: false } as const;
  const { input } = filters.choice({ options: ['approved'] });

  renderKit(<>{input?.({ ...props, size: 'base', onChange: () => {} }, { screen: list, place: 'bar' })}</>);

  expect(page.getByRole('combobox', { name: 'Kind' })).toHaveTextContent(label);
});

test('the chip of a record says its name, or that an old link names one that was deleted', async () => {
  const { app, demo, show } = await startPiece();
  const name = demo.db.get('customers', 1).text('company-name');

  show(
    <>
      {['1', '99999'].map((id) => (
        <p key={id}>
          <RecordTitle model="customer" attribute="companyName" id={id} />
        </p>
      ))}
    </>,
  );
  expect(await page.findByText(name)).toBeVisible();
  expect(await page.findByText('Not available')).toBeVisible();

  // A list has found out that a colleague has deleted the customer.
  demo.db.get('customers', 1).remove();
  await act(() => app.use(QueryAll).byIds('customer', ['1']));
  await waitFor(() => expect(page.getAllByText('Not available')).toHaveLength(2));
});
