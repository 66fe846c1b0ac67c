import type { Flow, Run } from '@core/tasks/run';
import { patiently } from '../loading/patiently';
import { mayHaveMore, type Page } from './page';

/** Asks for one page after another until the last, and returns each item once. `first` is a page held already. */
export function* collectPages<Item>(
  limit: number,
  ask: (page: { limit: number; offset: number }) => Flow<Page<Item>> | Run<Page<Item>>,
  first: readonly Item[] = [],
): Flow<Item[]> {
  // A set, because a row that is added meanwhile pushes another onto the next page.
  const items = new Set(first);
  let rows = limit;

  for (let offset = first.length; ;) {
    const countBefore = items.size;
    const page = yield* patiently(
      () => ask({ limit: rows, offset }),
      () => (rows = Math.ceil(rows / 2)),
    );
    for (const item of page) items.add(item);

    // An address that knows no paging answers the same rows for ever.
    if (!mayHaveMore(page, rows) || items.size === countBefore) return [...items];
    offset += page.length;
  }
}
