import { CallbackRun } from '@core/tasks/callback-run';
import { FlowRun } from '@core/tasks/flow-run';
import { resolved } from '@core/tasks/waits';
import { idsUpTo } from '@testing/library-server';
import { PROPERTY_RUNS } from '@testing/property-runs';
import fc from 'fast-check';
import { expect, test, vi } from 'vitest';
import { collectPages } from './collect-pages';
import { type Page, pageOf } from './page';

const LIMIT = 10;

/** After so many responses, colleagues delete up to five neighbouring rows, and add up to five in their place. */
const change = fc.record({ responses: fc.nat(12), place: fc.nat(60), deleted: fc.nat(5), added: fc.nat(5) });

test('a list has each row once, whatever colleagues add and delete while its pages arrive in any order', () => {
  fc.assert(
    fc.property(
      fc.array(change, { maxLength: 2 }),
      fc.array(fc.nat(3), { minLength: 1, maxLength: 30 }),
      fc.constantFrom(LIMIT, 7),
      (changes, order, mostRowsSent) => {
        const ids = idsUpTo(60);
        const rows = [...ids];
        const waiting: (() => void)[] = [];

        const ask = ({ limit, offset }: { limit: number; offset: number }) =>
          new CallbackRun<Page<string>>((finish) => {
            waiting.push(() => {
              const end = offset + Math.min(limit, mostRowsSent);
              finish({ state: 'succeeded', value: pageOf(rows.slice(offset, end), end < rows.length) });
            });
          });
        const load = new FlowRun(() => collectPages(LIMIT, ask));
        load.begin();

        for (let responses = 0; load.isRunning; responses++) {
          for (const [index, { place, deleted, added, ...after }] of changes.entries())
            if (after.responses === responses)
              rows.splice(place, deleted, ...idsUpTo(added).map((id) => `new ${index} ${id}`));

          const [respond] = waiting.splice((order[responses % order.length] ?? 0) % waiting.length, 1);
          respond?.();
        }

        const kept = ids.filter((id) => rows.includes(id));
        expect(load.value?.filter((id) => kept.includes(id))).toEqual(kept);
      },
    ),
    PROPERTY_RUNS,
  );
});

test('a row that a colleague adds at the top does not end a list that loads row by row', () => {
  const rows = idsUpTo(8);
  const load = new FlowRun(() =>
    collectPages(1, ({ offset }) => {
      if (offset === 3) rows.unshift('new');
      return resolved(rows.slice(offset, offset + 1));
    }),
  );

  load.begin();
  expect(load.value).toEqual(idsUpTo(8));
});

test('a server that ignores paging sends a list only once more', () => {
  const ask = vi.fn(() => resolved(idsUpTo(25)));
  const load = new FlowRun(() => collectPages(25, ask, { first: idsUpTo(25) }));

  load.begin();
  expect(load.value).toEqual(idsUpTo(25));
  expect(ask).toHaveBeenCalledOnce();
});
