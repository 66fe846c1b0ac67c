import { groupToMap } from '@lib/lists/group-by';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import type { WireLoad } from '@records/plans/balances/wire-load';
import { signedTons } from './chart/load-out-layout';

interface Type {
  id: string;
  baseQualifiedName?: string | null;
  fullyQualifiedName?: string | null;
  shortNameForPlantView: string;
}

/** The planned tons of a material. They are negative if it leaves the plant. */
interface MaterialTons {
  materialType: Type;
  signedQuantity: number;
}

export interface MaterialTreeRow {
  key: string;
  materialTypeName: string;
  isTopLevel: boolean;
  signedQuantity: number;
  acceptedQuantity: number;
}

/**
 * Returns a row for each base material, followed by rows for its mixes. Decimals are cut off before a base material's tons are
 * added up.
 */
export function materialTreeRows(
  planned: readonly MaterialTons[],
  actual: readonly WireLoad[],
): MaterialTreeRow[] {
  const byBase = groupToMap(planned, ({ materialType }) => materialType.baseQualifiedName ?? '');

  return [...byBase].flatMap(([base, materials]) => {
    const rows = [...groupToMap(materials, ({ materialType }) => materialType.id)].map(([id, group]) => ({
      key: id,
      materialTypeName: group[0].materialType.shortNameForPlantView,
      isTopLevel: group[0].materialType.fullyQualifiedName === base,
      signedQuantity: sumBy(group, 'signedQuantity'),
      acceptedQuantity: sumBy(
        actual.filter((load) => load.material_type_id === toNumber(id)),
        signedTons,
      ),
    }));
    if (rows.length === 1 && rows[0]?.isTopLevel) return rows;

    return [
      {
        key: base,
        materialTypeName: base || 'Other material',
        isTopLevel: true,
        signedQuantity: sumBy(rows, (row) => Math.trunc(row.signedQuantity)),
        acceptedQuantity: sumBy(rows, (row) => Math.trunc(row.acceptedQuantity)),
      },
      ...rows.map((row) => ({ ...row, isTopLevel: false })),
    ];
  });
}
