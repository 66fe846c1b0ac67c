import { expect, it } from 'vitest';
import { featureCircles } from './feature-circles';

const ONE_WAY = {
  'src/features/plans/list/rows/row.ts':
    "import { a } from '../list'; import { b } from '@features/people/users/b';",
  'src/features/people/users/b.ts': "import type { C } from '../cards/c';",
  'src/features/plans/show/page.ts': "import { b } from '@features/people/users/b';",
};

it('finds a circle through aliases, relative paths, types and lazy imports, and none without its last step', () => {
  const closing = {
    'src/features/people/cards/c.ts': "const row = () => import('@features/plans/list/rows/row');",
  };

  expect(featureCircles(ONE_WAY)).toEqual([]);
  expect(featureCircles({ ...ONE_WAY, ...closing })).toEqual([
    [
      'src/features/plans/list/rows/row.ts imports people/users',
      'src/features/people/users/b.ts imports people/cards',
      'src/features/people/cards/c.ts imports plans/list',
    ],
  ]);
});
