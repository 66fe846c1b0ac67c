import type { PagedLoadable } from '@core/tasks/loadable';
import { act, fireEvent, screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { observable } from 'mobx';
import { expect, test, vi } from 'vitest';
import { ListItem } from './list-item';
import { LoadedList } from './loaded-list';

interface Site {
  id: string;
  name: string;
}

type Load = { -readonly [Key in keyof PagedLoadable<Site>]: PagedLoadable<Site>[Key] };

const site = (id: number): Site => observable({ id: String(id), name: `Site ${id}` });

function setUp(initial: Partial<Load>) {
  const [retry, loadMore] = [vi.fn(), vi.fn()];
  const load = observable<Load>(
    {
      value: undefined,
      isLoading: false,
      errors: [],
      hasMore: false,
      isLoadingMore: false,
      retry,
      loadMore,
      ...initial,
    },
    undefined,
    { deep: false },
  );
  const drawRow = vi.fn(({ name }: Site) => <ListItem title={name} />);

  renderKit(
    <LoadedList from={load} empty={{ title: 'No sites' }} shouldAnimate>
      {drawRow}
    </LoadedList>,
  );

  const change = (state: Partial<Load>) => act(() => void Object.assign(load, state));

  return { retry, loadMore, drawRow, change };
}

test('goes from skeleton through failure and retry to empty and full', () => {
  const { retry, change } = setUp({ isLoading: true });
  expect(screen.getByRole('status', { name: 'Loading' })).toBeVisible();

  change({ isLoading: false, errors: [{ detail: 'The database is resting' }] });
  expect(screen.getByRole('alert')).toHaveTextContent('The database is resting');
  expect(screen.queryByText('No sites')).toBeNull();
  fireEvent.click(screen.getByText('Try again'));
  expect(retry).toHaveBeenCalledOnce();

  change({ errors: [], value: [] });
  expect(screen.getByText('No sites')).toBeVisible();

  change({ value: [site(1)] });
  expect(screen.getByRole('listitem')).toHaveTextContent('Site 1');
});

test('a failed further page keeps the rows and stops asking', () => {
  const { loadMore, change } = setUp({ value: [site(1)], hasMore: true });
  fireEvent.click(screen.getByText('Load more'));
  expect(loadMore).toHaveBeenCalledOnce();

  change({ errors: [{ detail: 'Too slow' }] });

  expect(screen.getByText('Site 1')).toBeVisible();
  expect(screen.getByRole('alert')).toHaveTextContent('Too slow');
  expect(screen.queryByText('Load more')).toBeNull();
});

test('is not called empty while further pages may hold rows', () => {
  setUp({ value: [], hasMore: true });

  expect(screen.queryByText('No sites')).toBeNull();
  expect(screen.getByText('Load more')).toBeVisible();
});

test('a change to one record redraws only its row', () => {
  const changed = site(2);
  const { drawRow } = setUp({ value: [site(1), changed] });
  drawRow.mockClear();

  act(() => void (changed.name = 'North yard'));

  expect(screen.getByText('North yard')).toBeVisible();
  expect(new Set(drawRow.mock.calls.map(([{ id }]) => id))).toEqual(new Set(['2']));
});

test('rows enter one after another, up to a limit', () => {
  setUp({ value: Array.from({ length: 40 }, (_, index) => site(index)) });
  const delays = [...document.querySelectorAll('li')].map((row) =>
    row.style.getPropertyValue('--enter-delay'),
  );

  expect([...delays.slice(0, 3), delays.at(-1)]).toEqual(['0ms', '50ms', '100ms', '1000ms']);
});
