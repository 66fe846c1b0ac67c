import { expect, it } from 'vitest';
import { areaFaults } from './area-faults';

const AREAS = ['plans', 'shifts'];

it('allows imports from the same and from earlier areas', () => {
  const sources = {
    'src/features/shifts/rows/row.ts': "import { a } from '@features/plans/frame/a'; import '../editing/b';",
  };

  expect(areaFaults(sources, AREAS)).toEqual([]);
});

it.each([
  "import type { Row } from '@features/shifts/rows/row';",
  "const row = () => import('../../shifts/rows/row');",
])('refuses %s in an earlier area, and says where the piece belongs', (source) => {
  const [fault, ...others] = areaFaults({ 'src/features/plans/frame/a.ts': source }, AREAS);

  expect(fault).toContain('src/features/plans/frame/a.ts imports src/features/shifts/rows/row');
  expect(fault).toContain('belongs in "plans" or earlier');
  expect(others).toEqual([]);
});

it('refuses a folder that has no place in the order', () => {
  expect(areaFaults({ 'src/features/shfits/rows/row.ts': '' }, AREAS)).toEqual([
    expect.stringContaining('src/features/shfits is not an area'),
  ]);
});
