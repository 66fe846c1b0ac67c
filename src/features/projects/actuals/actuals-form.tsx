import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { QueryAll } from '@data/loading/query-all';
import { isListed } from '@data/loading/record-list';
import { Store } from '@data/store/store';
import type { CostItem } from '@features/projects/estimates/estimate-parent';
import { formatBareUnitPrice } from '@features/projects/figures/figure-formats';
import { useAllowFinancials } from '@features/projects/figures/use-allow-financials';
import { groupRecordsBy } from '@lib/lists/group-by';
import type { Maybe } from '@lib/values/presence';
import { FlashMessages } from '@platform/flash/flash-messages';
import { QUANTITY_STRATEGIES, type QuantityStrategy } from '@records/project-items/quantity-strategies';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { NumberInput } from '@ui/inputs/number-input';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ActualsDraft, type ActualsDraftProps, type CostItemActualForm, MOST_REPEATS } from './actuals-draft';

const COST_ITEM_INCLUDES = [
  'project-cost-classification',
  'project-phase-cost-item-actuals',
  'unit-of-measure',
  'project-phase-revenue-item',
  'project-phase-revenue-item.project-revenue-item',
  'project-phase-revenue-item.project-revenue-item.project',
  'project-phase-revenue-item.project-revenue-item.project.actual-estimate-set',
  'price-estimates',
  'quantity-estimates',
].join(',');

interface Props extends Pick<
  ActualsDraftProps,
  'projectPhaseRevenueItemId' | 'jobProductionPlanProjectPhaseRevenueItemId'
> {
  /** The actual to edit. If it is left out, the form adds one. */
  projectPhaseRevenueItemActualId?: Maybe<string>;
  jobProductionPlanId?: Maybe<string>;
  /** The cost items to show. If missing, these are all of the revenue item's. */
  costItemIds?: readonly string[];
  /** If true, the date and the strategy are left out. */
  showMinimal?: boolean;
  afterSave?: () => void;
  onCancel?: () => void;
}

/** Edits what a phase's revenue item produced, usually on one plan, and what that cost. */
export const ActualsForm = observer(function ActualsForm(props: Props) {
  const {
    projectPhaseRevenueItemId,
    projectPhaseRevenueItemActualId: actualId,
    jobProductionPlanId: planId,
    costItemIds = [],
  } = props;
  const store = useService(Store);
  const queryAll = useService(QueryAll);

  const loaded = useComputedTask([projectPhaseRevenueItemId, actualId, planId], function* () {
    const costItems = yield* queryAll.perform('project-phase-cost-item', {
      filter: {
        project_phase_revenue_item: projectPhaseRevenueItemId,
        ...(costItemIds.length > 0 && { id: costItemIds.join(',') }),
      },
      include: COST_ITEM_INCLUDES,
    });
    // Reloads both, because the form writes the plan's day. A colleague may have moved the plan since another page loaded it.
    const reload = { reload: true };
    const actual = actualId
      ? yield* store.find('project-phase-revenue-item-actual', actualId, reload)
      : undefined;
    const plan = planId ? yield* store.find('job-production-plan', planId, reload) : undefined;

    return {
      costItems,
      actual,
      plan,
      costActuals: actual ? yield* actual.load('projectPhaseCostItemActuals') : [],
    };
  });

  return (
    <Loaded from={loaded} isInset={false}>
      {(records) => <LoadedActualsForm key={records.actual?.id} {...props} {...records} />}
    </Loaded>
  );
});

const LoadedActualsForm = observer(function LoadedActualsForm(props: Props & ActualsDraftProps) {
  const flashMessages = useService(FlashMessages);
  const item = useService(Store).peek('project-phase-revenue-item', props.projectPhaseRevenueItemId);
  const draft = useViewState(ActualsDraft, props);

  const form = useForm({
    model: draft,
    afterSubmit: props.afterSave ?? (() => void flashMessages.success('Actuals saved')),
  });

  const byParent = (cost: CostItem) => cost.projectCostClassification?.parent?.name;
  const byResource = (cost: CostItem) => cost.ultimateResourceClassification?.name;

  return (
    <Form form={form} label="Actuals" submitLabel="Save" onCancel={props.onCancel}>
      <FormGrid>
        <NumberInput
          {...form.field('quantity', { label: 'Quantity produced' })}
          suffix={item?.projectRevenueItem?.unitOfMeasure?.abbrLabel}
        />
        {!props.showMinimal && (
          <>
            <DateInput {...form.field('revenueDate')} />
            <Select<QuantityStrategy>
              {...form.field('quantityStrategyExplicit', { label: 'Quantity strategy' })}
              options={keyOptions(QUANTITY_STRATEGIES)}
              blankLabel="Same as the item"
              isClearable
            />
          </>
        )}
      </FormGrid>

      {groupRecordsBy(props.costItems.filter(isListed), { groupKey: byParent, sortKey: byParent }).map(
        (group) => (
          <div key={group[0].id} className="grid grid-cols-1 gap-3 border-t pt-3">
            <p className="text-xs font-medium wrap-anywhere text-ink-muted">
              {byParent(group[0]) ?? 'Costs'}
            </p>
            {groupRecordsBy(group, { groupKey: byResource, sortKey: byResource })
              .flat()
              .flatMap((cost) => draft.rows.filter(({ costItem }) => costItem === cost))
              .map((row) => (
                <CostRow key={row.key} {...{ form, row }} />
              ))}
          </div>
        ),
      )}
    </Form>
  );
});

const CostRow = observer(function CostRow({
  form,
  row,
}: {
  form: FormController<ActualsDraft>;
  row: CostItemActualForm;
}) {
  const allowFinancials = useAllowFinancials();
  const [isRepeating, setIsRepeating] = useState(false);
  const name = row.costItem.projectCostClassification?.name ?? 'Cost';

  return (
    <div className="flex items-start gap-2">
      <NumberInput
        {...form.fieldOf(row, 'quantity', { label: `${name} quantity` })}
        error={row.error}
        suffix={row.costItem.unitOfMeasure?.abbrLabel}
        className="min-w-0 flex-1"
      />
      {allowFinancials && (
        <NumberInput
          {...form.fieldOf(row, 'pricePerUnitExplicit', { label: `${name} price` })}
          prefix="$"
          placeholder={formatBareUnitPrice(row.model?.pricePerUnit) || 'As estimated'}
          className="min-w-0 flex-1"
        />
      )}
      <div className="pt-6">
        <Menu aria-label={`Actions for ${name}`}>
          <MenuItem icon="copy" isDisabled={form.isSubmitting} onClick={() => setIsRepeating(true)}>
            Repeat
          </MenuItem>
          <MenuItem
            icon="trash-alt"
            isDestructive
            isDisabled={form.isSubmitting}
            onClick={() => form.model.remove(row)}
          >
            Remove
          </MenuItem>
        </Menu>
      </div>

      {isRepeating && (
        <RepeatDialog
          onRepeat={(count) => form.model.repeat(row, count)}
          onClose={() => setIsRepeating(false)}
        />
      )}
    </div>
  );
});

const RepeatDialog = observer(function RepeatDialog(props: {
  onRepeat: (count: number | null) => void;
  onClose: () => void;
}) {
  const form = useForm({
    model: useFormValues<{ count: number | null }>({ count: 2 }),
    rules: ({ count }) => ({
      count: validates.inline(() => (count ?? 0) <= MOST_REPEATS || `At most ${MOST_REPEATS} rows`),
    }),
    submit({ count }) {
      props.onClose();
      props.onRepeat(count);
    },
  });

  return (
    <FormDialog form={form} title="Repeat Row" size="sm" submitLabel="Repeat" onClose={props.onClose}>
      <NumberInput {...form.field('count', { label: 'Rows in all' })} takesFocus />
    </FormDialog>
  );
});
