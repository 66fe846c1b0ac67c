import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { DataTable } from '@ui/tables/data-table';
import type { MixLookup, RawMaterials } from './raw-materials';

export const TONS = { format: '0,0.[0]' };

interface Props {
  label: string;
  found: RawMaterials;
  onRetry: () => void;
}

/** Lists the tons of each raw material at each site, and the materials that have no known mix design. */
export function RawMaterialsTable({ label, found, onRetry }: Props) {
  const needed = found.components.filter(({ lookup }) => lookup.tons > 0);
  const rows = [
    ...groupToMap(needed, ({ lookup, materialTypeId }) => `${lookup.site.id} ${materialTypeId}`),
  ].map(([id, group]) => ({
    id,
    site: group[0].lookup.site.name,
    material: group[0].displayName,
    tons: sumBy(group, ({ lookup, percentage }) => lookup.tons * percentage),
  }));
  const withoutDesigns = namesOf(found.withoutMixDesigns.filter(({ tons }) => tons > 0));

  return (
    <div className="grid grid-cols-1 gap-2">
      {found.failed.length > 0 && (
        <AlertBox
          tone="red"
          role="alert"
          actions={
            <Btn size="sm" onClick={onRetry}>
              Try again
            </Btn>
          }
        >
          The mix design lookup failed for {namesOf(found.failed)}.
        </AlertBox>
      )}

      {rows.length > 0 && (
        <DataTable
          aria-label={label}
          rows={rows}
          columns={[
            { header: 'Raw material', value: (row) => row.material },
            {
              header: 'Site',
              value: (row) => row.site,
              hidden: uniq(rows.map(({ site }) => site)).length === 1,
            },
            { header: 'Tons', type: 'number', value: (row) => row.tons, format: TONS, total: 'sum' },
          ]}
        />
      )}

      {withoutDesigns && <p className="text-sm text-ink-muted">No mix design: {withoutDesigns}.</p>}
    </div>
  );
}

function namesOf(lookups: readonly MixLookup[]): string {
  return uniq(lookups.map(({ materialType }) => materialType.displayName)).join(', ');
}
