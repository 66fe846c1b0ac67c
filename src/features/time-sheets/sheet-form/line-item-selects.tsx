import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useRecord } from '@data/loading/use-record';
import { whyUnable } from '@lib/hauling/who-can-work';
import { sortBy } from '@lib/lists/sort-by';
import { uniqBy } from '@lib/lists/uniq';
import { joinPresent } from '@lib/text/join';
import { type Maybe, compact } from '@lib/values/presence';
import type { InputProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { LineItemOptions } from './line-item-options';

type SelectProps = InputProps<string, string | null> & { planId: Maybe<string> };

/** Picks one of the plan's cost codes, or of the trucker's if one is given. Shows nothing if there are none. */
export const PlanCostCodeSelect = observer(function PlanCostCodeSelect({
  planId,
  truckerId,
  ...field
}: SelectProps & { truckerId?: Maybe<string> }) {
  const options = useService(LineItemOptions);
  const links = options.costCodesOfPlan(planId);
  const own = options.costCodesOfTrucker(truckerId);
  const unfinished = [links, own].find(({ errors, isLoading }) => errors.length > 0 || isLoading) ?? links;
  const chosen = useRecord('cost-code', field.value);
  const costCodes = uniqBy(
    compact([...(links.value ?? []).map(({ costCode }) => costCode), ...(own.value ?? []), chosen]),
    'id',
  );

  if (costCodes.length === 0 && unfinished.errors.length === 0) return null;

  // A driver's hours keep their cost code if they are moved to another plan of the day. A crew's hours can also have the code of a
  // project's cost item.
  const isOfFormerPlan =
    !!truckerId && !!chosen && !chosen.truckerId && links.value?.every(({ costCode }) => costCode !== chosen);

  return (
    <Select<string>
      {...field}
      warning={isOfFormerPlan ? 'This plan does not have this cost code.' : field.warning}
      {...loadingProps(unfinished)}
      isClearable
      options={costCodes.map((code) => ({
        value: code.id,
        label: code.label,
        isName: true,
        description: whyUnable(code),
      }))}
    />
  );
});

export function machineLabel({ resource, classificationName }: RecordOf<'equipment-requirement'>): string {
  return joinPresent(
    [resource?.displayName ?? 'Unassigned', classificationName && `(${classificationName})`],
    ' ',
  );
}

/** The machines of a plan. */
export const EquipmentRequirementSelect = observer(function EquipmentRequirementSelect({
  planId,
  ...field
}: SelectProps) {
  const machines = sortBy(
    useRecord('job-production-plan', planId)?.equipmentRequirements,
    ({ resource }) => resource?.nickname,
  );

  if (machines.length === 0) return null;

  return (
    <div translate="no" className="min-w-0">
      <Select<string> {...field} isClearable options={idOptions(machines, machineLabel)} />
    </div>
  );
});
