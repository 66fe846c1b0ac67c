import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { LoadedItems } from '@ui/states/loaded-items';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import {
  BillOfMaterialsCalculator,
  type MaterialRequirement,
  sumRequirements,
} from './bill-of-materials-calculator';

interface Props {
  materialSiteId: string;
  plans: readonly RecordOf<'job-production-plan'>[];
  date: Day;
}

/** The raw materials behind a site's plans of one day. It computes once, so give it a `key` of the site and the day. */
export const RawMaterialRequirements = observer(function RawMaterialRequirements({
  materialSiteId,
  plans,
  date,
}: Props) {
  const store = useService(Store);
  const calculator = useService(BillOfMaterialsCalculator);

  const requirements = useComputedTask(null, function* () {
    const found: MaterialRequirement[] = [];

    for (const plan of plans) {
      for (const segment of yield* plan.load('jobProductionPlanSegments')) {
        const { materialTypeId, quantity, signedQuantity } = segment;
        if (segment.materialSiteId !== materialSiteId || !materialTypeId || (quantity ?? 0) <= 0) continue;

        const type =
          store.peek('material-type', materialTypeId) ??
          (yield* store.find('material-type', materialTypeId, {
            include: 'material-mix-designs,material-supplier',
          }));
        found.push(...(yield* calculator.calculateTask.perform(type, signedQuantity, date, materialSiteId)));
      }
    }

    return sumRequirements(found);
  });

  return (
    <LoadedItems
      from={requirements}
      empty={{ title: 'No raw materials are needed on this day', isCompact: true }}
    >
      {(rows) => (
        <DataTable
          title="Raw Materials"
          rows={rows}
          rowKey={({ materialType }) => materialType.id}
          columns={[
            { header: 'Material', value: ({ materialType }) => materialType.displayName },
            {
              header: 'Change in stock (tons)',
              type: 'number',
              value: ({ tons }) => tons,
              format: { format: '0,0.0' },
            },
          ]}
        />
      )}
    </LoadedItems>
  );
});
