import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { CostCodeSwapOffer } from '@features/plan-editing/cost-codes/cost-code-swap-offer';
import { PlanCostCodePicker } from '@features/plan-editing/cost-codes/plan-cost-code-picker';
import { usePendingPick } from '@features/plan-editing/cost-codes/use-pending-pick';
import type { Plan } from '@features/plans/editor/plan-editor';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { RecordPicker } from '@features/record-controls/pickers/record-picker';
import { UnitOptions } from '@records/option-lists/unit-options';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextInput } from '@ui/inputs/text-input';
import { Expandable } from '@ui/layout/expandable';
import { observer } from 'mobx-react-lite';
import { formerNameWarning } from '../plan-material';
import { TicketMakerSelect } from '../ticket-maker-select';
import { MaterialForm, type MaterialSource } from './material-form';
import { ProjectMaterials } from './project-materials';
import { QcRequirementsInput } from './qc-requirements-input';
import { TicketReallocation } from './ticket-reallocation';

interface Props extends MaterialSource {
  plan: Plan;
  onClose: () => void;
}

function whyNoTypes({ scope, requiresSiteSpecific, requiresSupplierSpecific }: MaterialForm) {
  if (scope === 'any') return undefined;

  return requiresSiteSpecific || requiresSupplierSpecific
    ? `The ${scope} has no materials to offer. The branch adds them on its page “Material Types”.`
    : `The ${scope} has no materials to offer. Choose “Any” to see those of others.`;
}

export const MaterialDialog = observer(function MaterialDialog({ plan, material, template, onClose }: Props) {
  const model = useViewState(MaterialForm, { plan, material, template });
  const { onPicking, beforeValidate } = usePendingPick();
  const form = useForm({ model, beforeValidate, afterSubmit: onClose });
  const { materialUnits } = useService(UnitOptions);

  return (
    <FormDialog form={form} title={material ? 'Edit Material' : 'Add Material'} onClose={onClose}>
      {!material && plan.projectId && <ProjectMaterials projectId={plan.projectId} form={model} />}

      <FormGrid>
        <MaterialSitePicker
          {...form.field('materialSiteId')}
          className="col-span-full"
          onChange={(id: string) => model.setMaterialSiteId(id)}
        />
        <MaterialTypePicker
          {...form.field('materialTypeId')}
          only={(type) => model.offers(type)}
          whenNoneIsLeft={whyNoTypes(model)}
          isDisabled={!model.materialSiteId || form.isSubmitting}
          warning={formerNameWarning(material ?? template, model.materialTypeId, model.explicitDisplayName)}
        />
        <SegmentedInput
          {...form.field('chosenScope', { label: 'Offer the types of' })}
          value={model.scope}
          options={[
            { value: 'site', label: 'Site' },
            { value: 'supplier', label: 'Supplier', isDisabled: model.requiresSiteSpecific },
            {
              value: 'any',
              label: 'Any',
              isDisabled: model.requiresSiteSpecific || model.requiresSupplierSpecific,
            },
          ]}
        />

        <div className="flex flex-col gap-2">
          <NumberInput
            {...form.field('quantity')}
            isDisabled={model.isQuantityUnknown || form.isSubmitting}
          />
          <Checkbox
            {...form.field('isQuantityUnknown', { label: 'Not known yet' })}
            onChange={(isUnknown) => model.setIsQuantityUnknown(isUnknown)}
          />
        </div>
        <RecordPicker
          {...form.field('unitOfMeasureId', { label: 'Unit' })}
          model="unit-of-measure"
          from={materialUnits}
          labelOf="name"
        />

        <PlanCostCodePicker {...form.field('defaultCostCodeId')} plan={plan} onPicking={onPicking} />
        <TicketMakerSelect {...form.field('defaultTicketMaker', { label: 'Ticket maker' })} />
      </FormGrid>

      <CostCodeSwapOffer
        plan={plan}
        sourceCostCodeId={material?.defaultCostCodeId}
        costCodeId={model.defaultCostCodeId}
      />

      {material && model.materialTypeId && model.defaultCostCodeId && (
        <TicketReallocation
          planId={plan.id}
          materialTypeId={model.materialTypeId}
          costCodeId={model.defaultCostCodeId}
        />
      )}

      <QcRequirementsInput {...form.field('qcRequirements')} />

      <Expandable label="More options">
        <FormGrid columns={1}>
          <TextInput
            {...form.field('explicitDisplayName', { label: 'Display name', blankAsNull: true })}
            hint="Shown on this plan in place of the material type’s name."
          />
          <Checkbox
            {...form.field('planRequiresSiteSpecificMaterialTypes', {
              label: 'Require site-specific material types',
            })}
            value={model.requiresSiteSpecific}
          />
          <Checkbox
            {...form.field('planRequiresSupplierSpecificMaterialTypes', {
              label: 'Require supplier-specific material types',
            })}
            value={model.requiresSupplierSpecific}
          />
        </FormGrid>
      </Expandable>
    </FormDialog>
  );
});
