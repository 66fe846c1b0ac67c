import type { Flow, Work } from '@core/tasks/run';
import { chunk } from '@lib/lists/chunk';
import { patiently } from '../loading/patiently';
import { mayBeCut, type Page } from './page';

/** Keeps an address with a long list of includes well within what servers accept. */
const IDS_PER_REQUEST = 100;

/**
 * Asks for the rows with these ids. Those that a response lacks are asked for again, unless it was too short to have been
 * cut by the server: then there are no such rows.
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

      // An address that passes over the ids sends other rows, and would go on to do so.
      const areThese = page.length > 0 && page.length === missing.length - rest.length;
      missing = areThese && (page.length === limit || mayBeCut(page)) ? rest : [];
    }
  }

  return rows;
}
