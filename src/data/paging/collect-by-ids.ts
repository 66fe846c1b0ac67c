import type { Flow, Work } from '@core/tasks/run';
import { chunk } from '@lib/lists/chunk';
import { patiently } from '../loading/patiently';
import { mayBeCut, type Page } from './page';

/** Keeps the address short enough for servers, also with a long list of includes. */
const IDS_PER_REQUEST = 100;

/**
 * Loads the rows with these ids. A server may return only a part of them, so this then asks for the rest. Ids that a
 * small response lacks do not exist.
 */
export function* collectByIds<Row extends { readonly id: string }>(
  ids: Iterable<string>,
  ask: (ids: readonly string[], page: { limit: number }) => Work<Page<Row>>,
  { maxRetries }: { maxRetries?: number } = {},
): Flow<Row[]> {
  const rows: Row[] = [];

  for (const some of chunk([...new Set(ids)], IDS_PER_REQUEST)) {
    for (let missing = some; missing.length > 0;) {
      let limit = missing.length;
      const page = yield* patiently(
        () => ask(missing, { limit }),
        (wants) => {
          if (wants === 'fewerRows') limit = Math.ceil(limit / 2);
        },
        maxRetries,
      );
      rows.push(...page);

      const found = new Set(page.map(({ id }) => String(id)));
      const rest = missing.filter((id) => !found.has(id));

      // If the server ignores the ids, it returns other rows, and another request would do the same.
      const areThese = page.length > 0 && page.length === missing.length - rest.length;
      missing = areThese && (page.length === limit || mayBeCut(page)) ? rest : [];
    }
  }

  return rows;
}
