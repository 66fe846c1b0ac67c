import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { orIfRefused } from '@data/loading/or-if-refused';
import { Store } from '@data/store/store';
import type { Day } from '@lib/dates/day';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import { plannedMaterials } from '@records/plans/materials/planned-materials';
import { observer } from 'mobx-react-lite';
import {
  BillOfMaterialsCalculator,
  type MaterialRequirement,
  sumRequirements,
} from './bill-of-materials-calculator';
import { RawMaterialsTable } from './raw-materials-table';

interface Props {
  materialSiteId: string;
  /** The plans. Load them with the units of their materials. */
  plans: readonly RecordOf<'job-production-plan'>[];
  date: Day;
}

type Use = Pick<RecordOf<'job-production-plan-segment'>, 'materialTypeId' | 'materialSiteId' | 'quantity'>;

const amountOf = (use: Use) => [use.materialTypeId, use.materialSiteId, use.quantity];

/** Lists the raw materials that a site's plans of one day need. */
export const RawMaterialRequirements = observer(function RawMaterialRequirements({
  materialSiteId,
  plans,
  date,
}: Props) {
  const store = useService(Store);
  const calculator = useService(BillOfMaterialsCalculator);

  const amounts = plans.flatMap((plan) => [
    ...plan.jobProductionPlanSegments.map((each) => [...amountOf(each), each.startSiteKind]),
    ...plan.jobProductionPlanMaterialTypes.map((each) => [...amountOf(each), each.unitOfMeasureId]),
  ]);

  const requirements = useComputedTask([materialSiteId, date, amounts], function* () {
    const found: MaterialRequirement[] = [];

    for (const plan of plans) {
      const uses = [
        ...(yield* plan.load('jobProductionPlanSegments')),
        ...(yield* plan.load('jobProductionPlanMaterialTypes')),
      ];
      for (const id of uniq(compact(uses.map(({ materialTypeId }) => materialTypeId))))
        if (!store.peek('material-type', id))
          // A plan may name a type that the server does not list. That type is left out, and the others are still counted.
          yield* orIfRefused(
            store.find('material-type', id, { include: 'material-mix-designs,material-supplier' }),
            null,
          );

      for (const { materialType, signedTons, ...planned } of plannedMaterials(plan))
        if (planned.materialSiteId === materialSiteId && signedTons !== 0)
          found.push(
            ...(yield* calculator.calculateTask.perform(materialType, signedTons, date, materialSiteId)),
          );
    }

    return sumRequirements(found);
  });

  const usesHere = plans
    .flatMap((plan): Use[] => [...plan.jobProductionPlanSegments, ...plan.jobProductionPlanMaterialTypes])
    .filter((use) => use.quantity && (use.materialSiteId ?? materialSiteId) === materialSiteId);

  return (
    <RawMaterialsTable
      from={requirements}
      emptyTitle="No raw materials are needed on this day"
      typeIds={requirements.current.value ? uniq(compact(usesHere.map((use) => use.materialTypeId))) : []}
    />
  );
});
