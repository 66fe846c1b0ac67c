import { useApp } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import { sumBy } from '@lib/numbers/statistics';
import { AlertBox } from '@ui/alerts/alert-box';
import { Btn } from '@ui/buttons/btn';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { fetchRawMaterials, type MixLookup, type RawMaterials } from './raw-materials';

export const TONS = { format: '0,0.[0]' };

interface Props {
  label: string;
  lookups: readonly MixLookup[];
}

/** Lists the tons of each raw material at each site, and the materials that have no known mix design. */
export const RawMaterialsTable = observer(function RawMaterialsTable({ label, lookups }: Props) {
  const app = useApp();
  const load = useComputedTask(lookups, (wanted) => fetchRawMaterials(app, wanted));

  return <Loaded from={load}>{(found) => <Found {...{ label, found }} onRetry={load.retry} />}</Loaded>;
});

interface FoundProps {
  label: string;
  found: RawMaterials;
  onRetry: () => void;
}

function Found({ label, found, onRetry }: FoundProps) {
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
