import type { Flow, Run } from '@core/tasks/run';

/** Asks for one page after another until one is not full, and answers each item once. */
export function* collectPages<Item>(
  limit: number,
  ask: (page: { limit: number; offset: number }) => Flow<readonly Item[]> | Run<readonly Item[]>,
): Flow<Item[]> {
  // A set, because a row that is added meanwhile pushes another onto the next page.
  const items = new Set<Item>();

  for (let offset = 0; ; offset += limit) {
    const countBefore = items.size;
    const page = yield* ask({ limit, offset });
    for (const item of page) items.add(item);

    // An address that knows no paging answers the same rows for ever.
    if (page.length !== limit || items.size === countBefore) return [...items];
  }
}
