import { useService } from '@core/services/use-service';
import { formatBareUnitPrice } from '@features/projects/figures/figure-formats';
import { type EstimateSet, ProjectFigures } from '@features/projects/figures/project-figures';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { compact, type Maybe } from '@lib/values/presence';
import { ProjectPhaseCostItem } from '@records/project-items/project-phase-cost-item';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { observer } from 'mobx-react-lite';
import { Fragment } from 'react';
import { type EstimateKind, type EstimateParent, getEffectiveEstimateFor } from './estimate-parent';
import { ProjectPhaseEstimateForm } from './project-phase-estimate-form';
import { RevenueItemPriceEstimateForm } from './revenue-item-price-estimate-form';

export type EstimateForm = ProjectPhaseEstimateForm | RevenueItemPriceEstimateForm;

const PRICE_KINDS = [
  { value: 'explicit', label: 'Price' },
  { value: 'cost_multiplier', label: 'Cost multiplier' },
] as const;

interface RowProps {
  form: Pick<FormController<object>, 'fieldOf' | 'isSubmitting'>;
  parent: EstimateParent;
  estimateSet: EstimateSet;
  forms: readonly EstimateForm[];
}

/** Edits an item's estimates in one set. An empty input shows the value that holds instead, such as the backup set's. */
export const EstimateSetRow = observer(function EstimateSetRow({
  form,
  parent,
  estimateSet,
  forms,
}: RowProps) {
  const inEffect = (kind: EstimateKind) => {
    const value = getEffectiveEstimateFor(parent, kind, estimateSet);
    return kind === 'price-estimate' ? formatBareUnitPrice(value) : formatQuantity(value);
  };

  const quantityForm = forms.find((each) => each.kind === 'quantity-estimate');
  const phaseItem = parent instanceof ProjectPhaseCostItem ? parent.projectPhaseRevenueItem : null;
  const figures = useService(ProjectFigures);
  const estimates = compact(forms.map(({ model }) => model));

  function clear() {
    for (const each of forms) each.clear();
    figures.estimatesChanged(estimateSet.projectId);
  }

  return (
    <fieldset aria-label={estimateSet.name ?? undefined} className="min-w-0">
      <FormSection title={estimateSet.name ?? 'Unnamed set'} columns={2}>
        {forms.map((each) =>
          each instanceof RevenueItemPriceEstimateForm ? (
            <Fragment key="price">
              <SegmentedInput
                {...form.fieldOf(each, 'kind', { label: 'Priced by' })}
                options={PRICE_KINDS}
                onChange={each.setKind}
              />
              {each.kind === 'explicit' ? (
                <NumberInput
                  {...form.fieldOf(each, 'pricePerUnitExplicit', { label: 'Price per unit' })}
                  prefix="$"
                  placeholder={inEffect('price-estimate')}
                />
              ) : (
                <NumberInput
                  {...form.fieldOf(each, 'costMultiplier', { label: 'Multiplier' })}
                  suffix="× cost"
                />
              )}
            </Fragment>
          ) : (
            <NumberInput
              key={each.kind}
              {...form.fieldOf(each, 'mean', {
                label: each.kind === 'price-estimate' ? 'Cost per unit' : 'Quantity',
              })}
              prefix={each.kind === 'price-estimate' ? '$' : undefined}
              placeholder={inEffect(each.kind)}
            />
          ),
        )}

        {phaseItem && quantityForm instanceof ProjectPhaseEstimateForm && (
          <QuantityBasis
            form={form}
            estimate={quantityForm}
            inEffect={getEffectiveEstimateFor(phaseItem, 'quantity-estimate', estimateSet)}
          />
        )}
        {estimates.length > 0 && (
          <div className="col-span-full flex justify-end">
            <DeleteBtn
              model={estimates}
              label="Remove from this set"
              isDisabled={form.isSubmitting}
              afterDestroy={clear}
            />
          </div>
        )}
      </FormSection>
    </fieldset>
  );
});

interface BasisProps extends Pick<RowProps, 'form'> {
  estimate: ProjectPhaseEstimateForm;
  /** The revenue item's quantity in this phase. */
  inEffect: Maybe<number>;
}

/** Edits the revenue quantity for which a cost's quantity was estimated. A production rate can work out the cost's quantity. */
export const QuantityBasis = observer(function QuantityBasis({ form, estimate, inEffect }: BasisProps) {
  const { basis } = estimate.scalable;
  const hasQuantity = !!(estimate.revenueItemQuantityBasis ?? inEffect);

  return (
    <>
      <div>
        <NumberInput
          {...form.fieldOf(estimate, 'revenueItemQuantityBasis', { label: 'For a revenue quantity of' })}
          placeholder={formatQuantity(inEffect)}
        />
        {!!inEffect && inEffect !== basis && (
          <Btn
            variant="ghost"
            size="xs"
            className="mt-1"
            onClick={() => estimate.applyQuantityFromBasis(inEffect)}
          >
            {basis ? 'Scale to' : 'Use'} {formatQuantity(inEffect)}
          </Btn>
        )}
      </div>
      <NumberInput
        label="Production rate"
        hint={
          hasQuantity
            ? 'Revenue units for each unit of this cost. Sets the quantity.'
            : 'Enter the revenue quantity first.'
        }
        isDisabled={form.isSubmitting || !hasQuantity}
        value={estimate.productionRate}
        onChange={(rate) => estimate.updateViaUnitsPerQuantity(rate, inEffect)}
      />
    </>
  );
});
