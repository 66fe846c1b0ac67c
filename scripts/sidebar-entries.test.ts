// Every feature adds entries of its own, so only the whole tree shows whether they fit together. See docs/routes.md.
import { createRouteTree } from '@app/routes/create-route-tree';
import { listedPlaceOf, listsOnlySome } from '@features/shell/page-catalog/listed-pages';
import { listingsOf } from '@features/shell/page-catalog/listings';
import { groupToMap } from '@lib/lists/group-by';
import { expect, test } from 'vitest';

const listings = listingsOf(createRouteTree());

test('no two entries of a sidebar share a key', () => {
  const shared = [...groupToMap(listings, ({ scope, id }) => `${scope}: ${id}`)]
    .filter(([, same]) => same.length > 1)
    .map(([key, same]) => `${key} (${same.map(({ node }) => node.name).join(', ')})`);

  expect(shared, 'Remove one of the entries, or give it another `title` or `key`').toEqual([]);
});

test('a hidden page of a branch, customer or trucker is linked from a listed one', () => {
  const unlinked = listings
    .filter(({ scope, isHidden }) => isHidden && listsOnlySome(scope))
    .filter(({ scope, entry: { beside, reportHeading } }) =>
      beside ? !listedPlaceOf(scope, beside) : !reportHeading,
    )
    .map(({ scope, title, node }) => `${scope}: ${title} (${node.name})`);

  expect(
    unlinked,
    'Give the entry its `title` from listed-pages.ts, put it `beside` a title of its scope there, or name its `reportHeading`',
  ).toEqual([]);
});
