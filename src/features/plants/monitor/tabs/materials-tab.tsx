import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import {
  BillOfMaterialsCalculator,
  type MaterialRequirement,
  sumRequirements,
} from '@features/materials/mix-designs/bill-of-materials-calculator';
import { RawMaterialsTable } from '@features/materials/mix-designs/raw-materials-table';
import { formatJobName } from '@lib/labels/job-labels';
import { groupToMap } from '@lib/lists/group-by';
import { sortByDescending } from '@lib/lists/sort-by';
import { sumBy } from '@lib/numbers/statistics';
import { Badge } from '@ui/badges/badge';
import { Loaded } from '@ui/states/loaded';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import type { SiteDay } from '../site-day';
import { type MaterialRow, materialRows } from './material-rows';
import { QualityRequirements } from './quality-requirements';

const WHOLE = { precision: 0 };

/** Shows the day's tons by material and job, and the raw materials that its mixes need. */
export const MaterialsTab = observer(function MaterialsTab({ day }: { day: SiteDay }) {
  const { baseMaterial, isShowingInbound, isShowingOutbound } = day.props;
  const rows = materialRows(day);

  return (
    <div className="flex flex-col gap-4">
      <DataTable<MaterialRow>
        title="Materials"
        isExportable
        rows={rows}
        rowKey={({ key }) => key}
        emptyText="No material planned or hauled"
        columns={[
          {
            header: 'Material',
            value: (row) => row.materialType?.displayName ?? 'Other material',
            wraps: true,
          },
          {
            header: 'Job',
            value: (row) => formatJobName(row.plan) || row.jobNumber || 'No job number',
            cell: (row) => (
              <>
                {formatJobName(row.plan) || row.jobNumber || 'No job number'}
                {!row.plan && (
                  <Badge size="xs" className="ml-2">
                    Not on a plan
                  </Badge>
                )}
                {row.plan && row.hasTransactionsForUnplannedMaterialTypes && (
                  <Badge size="xs" tone="orange" className="ml-2">
                    Other types hauled
                  </Badge>
                )}
              </>
            ),
            wraps: true,
          },
          {
            header: 'Planned tons',
            type: 'number',
            value: (row) => row.quantity,
            format: WHOLE,
            total: 'sum',
            isWideOnly: true,
          },
          {
            header: 'Hauled tons',
            type: 'number',
            value: (row) => row.acceptedQuantity,
            format: WHOLE,
            total: 'sum',
          },
        ]}
      />
      <DataTable
        title="Base Materials"
        rows={classifications(rows)}
        rowKey={({ category }) => category}
        emptyText="No material planned or hauled"
        columns={[
          { header: 'Base material', value: ({ category }) => category },
          {
            header: 'Planned tons',
            type: 'number',
            value: (row) => sumBy(row.rows, 'quantity'),
            format: WHOLE,
          },
          {
            header: 'Hauled tons',
            type: 'number',
            value: (row) => sumBy(row.rows, 'acceptedQuantity'),
            format: WHOLE,
          },
        ]}
      />
      <p className="text-xs text-ink-subtle">Tons that leave the site are negative.</p>

      <Loaded from={day.jobs}>
        {(plans) => (
          <QualityRequirements
            plans={plans.filter(({ id }) => rows.some(({ plan }) => plan?.id === id))}
            materialSiteId={day.props.site.id}
          />
        )}
      </Loaded>
      <RawMaterials
        // With the key, each change of the filters starts a new lookup. Otherwise the former tons would show until it is done.
        key={JSON.stringify([baseMaterial, isShowingInbound, isShowingOutbound, day.selectedChartIds])}
        day={day}
      />
    </div>
  );
});

/** Groups the rows by base material. The one with the most planned tons comes first, in either direction. */
function classifications(rows: readonly MaterialRow[]) {
  const byBase = groupToMap(rows, (row) => row.materialType?.baseQualifiedName ?? 'Other material');

  return sortByDescending(
    [...byBase].map(([category, group]) => ({ category, rows: group })),
    (entry) => Math.abs(sumBy(entry.rows, 'quantity')),
  );
}

/** Lists the raw materials that the planned mixes take from the stockpiles. */
const RawMaterials = observer(function RawMaterials({ day }: { day: SiteDay }) {
  const calculator = useService(BillOfMaterialsCalculator);
  const store = useService(Store);
  const { site, date } = day.props;

  const byType = groupToMap(day.movements, (movement) => String(movement.material_type_id ?? ''));
  const tons = [...byType].flatMap(([id, movements]) => {
    const total = sumBy(movements, (movement) => day.signedMovementTons(movement));

    return id ? [[id, Math.round(total * 100) / 100] as const] : [];
  });

  const requirements = useComputedTask(tons, function* (wanted) {
    const found: MaterialRequirement[] = [];

    for (const [id, quantity] of wanted) {
      // A plan may name a type that the server does not list. That type is left out, and the others are still counted.
      const type =
        store.peek('material-type', id) ??
        (yield* orIfRefused(
          store.find('material-type', id, { include: 'material-mix-designs,material-supplier' }),
          null,
        ));
      if (type) found.push(...(yield* calculator.calculateTask.perform(type, quantity, date, site.id)));
    }

    return sumRequirements(found);
  });

  return (
    <RawMaterialsTable
      from={requirements}
      emptyTitle="No raw materials are needed"
      typeIds={requirements.current.value ? tons.map(([id]) => id) : []}
    />
  );
});
