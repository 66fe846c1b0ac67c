import { Scroller } from '@session/layout/scroller';
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { Btn } from '../buttons/btn';
import { List } from '../lists/list';
import { ListItem } from '../lists/list-item';
import { Printing } from '../print/printing';
import { DataTable } from '../tables/data-table';
import { NearViewWatcher } from './near-view-watcher';

const sites = (first: number, last: number) =>
  Array.from({ length: last - first + 1 }, (_, index) => ({ id: `${first + index}` }));

const listOf = (rows: readonly { id: string }[]) => (
  <List>
    {rows.map(({ id }) => (
      <ListItem key={id} title={`Site ${id}`} actions={<Btn>{`Edit ${id}`}</Btn>} />
    ))}
  </List>
);

const drawn = () => screen.queryAllByText(/^Site/).map(({ textContent }) => Number(textContent?.slice(5)));

/** Tests have no layout, so all rows would count as near the view. */
let watch: MockInstance<NearViewWatcher['watch']>;
beforeEach(() => void (watch = vi.spyOn(NearViewWatcher.prototype, 'watch').mockReturnValue(() => {})));

function bringNear(gap: Element | undefined) {
  act(() => watch.mock.calls.findLast(([element]) => element === gap)?.[1](true, 0));
}

test('a long list draws the rows that come near the view, and keeps them when others arrive above them', () => {
  const { rerender } = renderKit(listOf(sites(1, 125)));
  expect(drawn()).toHaveLength(50);

  const gaps = screen.getAllByText(/more rows$/);
  expect(gaps.map(({ textContent }) => textContent)).toEqual([
    '30 more rows',
    '30 more rows',
    '15 more rows',
  ]);
  bringNear(gaps[1]);
  const near = [...sites(1, 50), ...sites(81, 110)].map(({ id }) => Number(id));
  expect(drawn()).toEqual(near);

  rerender(listOf(sites(-9, 125)));
  expect(drawn()).toEqual([...sites(-9, 0).map(({ id }) => Number(id)), ...near]);
});

test('whoever comes back to a place further down finds every row above it', () => {
  const heightOfRow = 10;
  vi.spyOn(Scroller.prototype, 'returnPosition', 'get').mockReturnValue(505);
  vi.spyOn(HTMLElement.prototype, 'getBoundingClientRect').mockImplementation(function (this: HTMLElement) {
    const place = [...(this.parentElement?.children ?? [])].indexOf(this);
    return new DOMRect(0, place * heightOfRow, 0, heightOfRow);
  });

  renderKit(listOf(sites(1, 200)));
  expect(drawn()).toHaveLength(80);
});

test('a short list is drawn whole', () => {
  renderKit(listOf(sites(1, 50)));
  expect(watch).not.toHaveBeenCalled();
});

test('a phone, whose menu searches the page without a word to it, draws the rows below in the end', async () => {
  vi.spyOn(window, 'matchMedia').mockImplementation((query) =>
    Object.assign(new EventTarget(), {
      matches: query === '(pointer: coarse)',
      media: query,
    } as MediaQueryList),
  );
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockReturnValue(new DOMRect(0, 900));

  renderKit(listOf(sites(1, 125)));
  expect(drawn()).toHaveLength(50);
  await waitFor(() => expect(drawn()).toHaveLength(125));
});

test.each([
  ['the browser’s search', () => fireEvent.keyDown(window, { key: 'f', ctrlKey: true })],
  [
    'a copy',
    () => {
      window.getSelection()?.selectAllChildren(document.body);
      fireEvent.copy(document.body);
    },
  ],
  ['paper', (printing: Printing) => act(() => void (printing.isPrinting = true))],
])('%s gets every row', async (_, start) => {
  const { app } = renderKit(listOf(sites(1, 600)));
  start(app.use(Printing));
  await waitFor(() => expect(drawn()).toHaveLength(600));
});

test('an export holds the rows that were never near the view', async () => {
  const { user, page } = renderKit(
    <DataTable isExportable rows={sites(1, 600)} columns={[{ header: 'Site', value: ({ id }) => id }]} />,
  );
  expect(screen.getAllByRole('row').length).toBeLessThan(100);
  expect(screen.getByRole('table')).toHaveAttribute('aria-rowcount', '601');
  expect(screen.getByRole('row', { name: '50' })).toHaveAttribute('aria-rowindex', '51');

  await user.click(screen.getByRole('button', { name: 'Export' }));
  await user.click(screen.getByRole('menuitem', { name: 'CSV' }));
  await waitFor(() => expect(page.downloads).toHaveLength(1));
  expect((await page.downloads[0]?.content.text())?.trim().split('\r\n')).toHaveLength(601);
});

test('the widest row of a column is drawn from the start, so that the columns stay where they are', () => {
  const rows = sites(1, 200).map((site) => ({
    ...site,
    town: site.id === '150' ? 'Saint Petersburg' : 'Ames',
  }));
  renderKit(<DataTable rows={rows} columns={[{ header: 'Town', value: ({ town }) => town }]} />);

  expect(screen.getByRole('cell', { name: 'Saint Petersburg' })).toBeInTheDocument();
  expect(screen.getAllByRole('cell', { name: 'Ames' })).toHaveLength(50);
});

test('Tab goes on to the row that it would have met, in either direction', async () => {
  const { user } = renderKit(
    <>
      {listOf(sites(1, 125))}
      <Btn>Done</Btn>
    </>,
  );

  screen.getByRole('button', { name: 'Edit 50' }).focus();
  await user.tab();
  expect(screen.getByRole('button', { name: 'Edit 51' })).toHaveFocus();

  screen.getByRole('button', { name: 'Done' }).focus();
  await user.tab({ shift: true });
  expect(screen.getByRole('button', { name: 'Edit 125' })).toHaveFocus();
});
