import type { Row, Values } from '@demo/database/row';
import { seed } from '@demo/engine/seed';
import { materialSitesSeed } from './material-sites.seed';

interface Material {
  name: string;
  /** The supplier's product code. A material that has one belongs to the supplier of its first site. */
  code?: string;
  suppliedBy?: readonly number[];
  dumpedAt?: readonly number[];
  children?: readonly Material[];
}

const BASE_MATERIALS: readonly (Material & { density: number; isHauledFromJobs?: boolean })[] = [
  {
    name: 'Asphalt Mixture',
    density: 145,
    children: [
      {
        name: 'Surface',
        children: [
          { name: 'N50 Surface 9.5 mm', code: 'HMA-S50', suppliedBy: [1, 2, 7, 8] },
          { name: 'N70 Surface 9.5 mm', code: 'HMA-S70', suppliedBy: [1, 2] },
          { name: 'Commercial Surface', code: 'TR-100', suppliedBy: [6] },
        ],
      },
      {
        name: 'Binder',
        children: [
          { name: 'N50 Binder 19 mm', code: 'HMA-B50', suppliedBy: [1, 2, 7, 8] },
          { name: 'Commercial Binder', code: 'TR-200', suppliedBy: [6] },
        ],
      },
    ],
  },
  {
    name: 'Aggregate',
    density: 125,
    children: [
      { name: 'CA-6 Crushed Stone', code: 'CA6', suppliedBy: [3, 4, 7, 8] },
      { name: 'CA-7 Clean Stone', code: 'CA7', suppliedBy: [3] },
      { name: 'FA-2 Sand', code: 'FA2', suppliedBy: [4] },
    ],
  },
  { name: 'Millings', density: 120, isHauledFromJobs: true, dumpedAt: [1, 2, 5, 6, 7, 8] },
  {
    name: 'Concrete',
    density: 150,
    isHauledFromJobs: true,
    children: [{ name: 'Broken Concrete', dumpedAt: [5] }],
  },
  { name: 'Soil', density: 100, isHauledFromJobs: true, children: [{ name: 'Clean Fill', dumpedAt: [4] }] },
  { name: 'Asphalt Cement', density: 64, children: [{ name: 'PG 64-22' }] },
];

export const materialTypesSeed = seed('material-types', [materialSitesSeed], ({ db }) => {
  function add(
    { name, code, suppliedBy = [], dumpedAt = [], children = [] }: Material,
    shared: Values,
    parent?: Row,
  ) {
    const type = db.add('material-types', {
      ...shared,
      name,
      'display-name': name,
      'parent-material-type': parent,
      'external-material-type-id': code,
      'material-supplier': suppliedBy[0] && db.get('material-sites', suppliedBy[0]).one('material-supplier'),
      'supply-material-sites': suppliedBy,
      'dump-material-sites': dumpedAt,
    });

    for (const child of children) add(child, shared, type);
  }

  for (const base of BASE_MATERIALS) {
    add(base, {
      'lbs-per-cubic-foot': base.density,
      'start-site-type': base.isHauledFromJobs ? 'JobSite' : 'MaterialSite',
    });
  }
});
