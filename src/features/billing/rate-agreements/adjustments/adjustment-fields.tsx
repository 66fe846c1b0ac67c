import { useService } from '@core/services/use-service';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useQueryAll } from '@data/loading/use-query-all';
import type { HostForm } from '@features/billing/shift-scopes/criterion-props';
import { without } from '@lib/lists/membership';
import { sortBy } from '@lib/lists/sort-by';
import type { RateAdjustment } from '@records/rates/rate-adjustment';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { FormGrid } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { loadingProps } from '@ui/selects/loading-props';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

interface Props {
  form: HostForm;
  adjustment: RateAdjustment;
}

export const AdjustmentFields = observer(function AdjustmentFields({ form, adjustment }: Props) {
  const bound = (name: 'adjustmentMin' | 'adjustmentMax', label: string) => (
    <NumberInput {...form.fieldOf(adjustment, name, { label })} prefix="$" allowsNegative />
  );

  return (
    <FormGrid>
      <CostIndexSelect form={form} adjustment={adjustment} />
      <NumberInput
        {...form.fieldOf(adjustment, 'zeroInterceptValue', { label: 'Base index value' })}
        hint="At this value the price is not adjusted."
      />
      <NumberInput
        {...form.fieldOf(adjustment, 'zeroInterceptRatio', { label: 'Share of the price' })}
        hint="With 0.3, 30% of the price follows the index."
      />
      {bound('adjustmentMin', 'Minimum adjustment')}
      {bound('adjustmentMax', 'Maximum adjustment')}
      <Checkbox
        {...form.fieldOf(adjustment, 'preventRatingWhenIndexValueMissing', {
          label: 'Prevent rating while the index has no value',
        })}
        className="col-span-full"
      />
    </FormGrid>
  );
});

/** Offers the branch's indexes and the shared ones, each once for a rate. */
const CostIndexSelect = observer(function CostIndexSelect({ form, adjustment }: Props) {
  const queryAll = useService(QueryAll);
  const { branchId } = useService(NavHierarchy);

  const indexes = useQueryAll('cost-index', {
    filter: { 'is-valid-for-broker': branchId },
    include: 'broker',
  });
  const chosen = useComputedTask(adjustment.costIndexId, function* (id) {
    return id
      ? (yield* queryAll.perform('cost-index', { filter: { id }, include: 'entries,broker' }))[0]
      : undefined;
  });

  const takenIds = without(adjustment.rate?.adjustments, adjustment).map(({ costIndexId }) => costIndexId);
  const offered = (indexes.value ?? []).filter(
    ({ id, brokerId }) => !takenIds.includes(id) && (!brokerId || brokerId === branchId),
  );
  const index = chosen.current.value;
  const today = index?.entries.find(({ isActive }) => isActive);

  return (
    <Select<string>
      {...form.fieldOf(adjustment, 'costIndexId', { label: 'Cost index' })}
      className="col-span-full"
      options={idOptions(sortBy(offered, 'name'), 'name')}
      selectedLabel={adjustment.costIndex?.name}
      hint={index && (today?.value ? `Today it stands at ${today.value}.` : 'It has no value for today.')}
      {...loadingProps(indexes)}
    />
  );
});
