import { useViewState } from '@core/views/use-view-state';
import type { Plan } from '@features/plans/editor/plan-editor';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { Select } from '@ui/selects/select';
import { FailedPart } from '@ui/states/failed-part';
import { observer } from 'mobx-react-lite';
import { PercentageGroups } from './percentage-groups';
import { QuantityInput } from './quantity-input';
import type {
  PercentageGroup,
  PhaseRevenueItem,
  PlanRevenueItem,
  RevenueItemForm,
} from './revenue-item-form';
import { RevenueItemsForm } from './revenue-items-form';

interface Props {
  plan: Plan;
  planItems: readonly PlanRevenueItem[];
  onClose: () => void;
}

export const RevenueItemsDialog = observer(function RevenueItemsDialog({ plan, planItems, onClose }: Props) {
  const model = useViewState(RevenueItemsForm, { plan, planItems });
  const form = useForm({ model, afterSubmit: onClose, relationLabels: { forms: 'Revenue items' } });
  const { itemsOfProject } = model;

  return (
    <FormDialog form={form} submitLabel="Save" title="Revenue Items" size="lg" onClose={onClose}>
      {model.phases.map(({ id, name, forms }) => (
        <fieldset key={id} className="flex min-w-0 flex-col gap-3">
          <legend className="mb-2 font-semibold wrap-anywhere">{name}</legend>
          {forms.map((itemForm) => (
            <ItemFields key={itemForm.item.id} form={itemForm} groups={model.percentageGroups} />
          ))}
        </fieldset>
      ))}

      <FailedPart from={itemsOfProject} />
      <Select<PhaseRevenueItem>
        label="Add a revenue item"
        isLabelHidden
        blankLabel="Add a revenue item"
        isLoading={itemsOfProject.isLoading}
        emptyText={
          itemsOfProject.value?.length === 0
            ? 'No phase of the project has a revenue item yet. They are added on the project’s page “Revenue Items”.'
            : undefined
        }
        options={model.offeredItems.map((item) => ({
          value: item,
          label: item.projectRevenueItem?.label ?? 'Revenue item',
          group: item.projectPhase?.name,
        }))}
        value={null}
        onChange={(item) => model.selectProjectPhaseRevenueItem(item)}
      />
      <Checkbox {...form.field('includeCostCodes', { label: 'Add their cost codes to the plan' })} />
    </FormDialog>
  );
});

const ItemFields = observer(function ItemFields({
  form,
  groups,
}: {
  form: RevenueItemForm;
  groups: readonly PercentageGroup[];
}) {
  const { item, revenueItemLabel: label } = form;
  const unit = item.projectRevenueItem?.unitOfMeasure?.abbreviation ?? '';

  return (
    <div className="flex flex-wrap items-start gap-2">
      <div className="min-w-0 grow basis-56 wrap-break-word">
        {label}
        <div className="text-[0.8125rem] text-ink-muted">
          {item.bidQuantity
            ? `Bid: ${formatNumber(item.bidQuantity, { type: 'default' })} ${unit}`
            : 'No bid quantity'}
        </div>
      </div>
      <div className="flex items-start gap-2 max-sm:w-full">
        <QuantityInput
          form={form}
          label={`Percentage of ${label}`}
          isLabelHidden
          className="w-28"
          suffix="%"
          isDisabled={!item.bidQuantity}
          value={form.share ? roundTo(form.share * 100, 2) : null}
          onChange={(percent) => form.setQuantityFromPercentage((percent ?? 0) / 100)}
        />
        <QuantityInput
          form={form}
          label={`Quantity of ${label}`}
          isLabelHidden
          className="w-44 max-sm:grow"
          suffix={unit}
          error={form.validations.attr('quantity').messages[0]}
          value={form.quantity ? Number(form.quantity) : null}
          onChange={(quantity) => form.setQuantity(quantity)}
        />
      </div>
      {!form.model && !!item.bidQuantity && (
        <PercentageGroups
          label="As planned for"
          groups={groups.filter(({ share }) => share > 0 && roundTo(share, 2) !== form.percentageGroup)}
          onChoose={(share) => form.setQuantityFromPercentage(share)}
        />
      )}
    </div>
  );
});
