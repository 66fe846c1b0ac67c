import { useService } from '@core/services/use-service';
import { useRecord } from '@data/loading/use-record';
import { materialName, materialQuantity } from '@features/plan-editing/materials/plan-material';
import { PlanParts } from '@features/plans/editor/plan-parts';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { NumberInput } from '@ui/inputs/number-input';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { MeasurementField } from './measurement/measurement-field';
import type { SegmentForm } from './segment-form';

interface Props {
  form: FormController<SegmentForm>;
}

/** The fields for a segment's material, its quantity and its rate. */
export const ProductionFields = observer(function ProductionFields({ form }: Props) {
  const { model } = form;
  const { materials } = model;
  const list = useService(PlanParts).materials(model.plan.id);
  // The material may have been removed from the plan, but the segment still has it.
  const materialType = useRecord('material-type', model.materialTypeId);

  return (
    <FormGrid columns={3}>
      <Select<string>
        {...form.field('materialTypeId', { label: 'Material' })}
        className="col-span-full"
        isClearable
        options={materials.map((material) => ({
          value: material.id,
          label: `${materialName(material)} · ${material.materialSite?.name ?? 'No site'}`,
          description: materialQuantity(material),
        }))}
        value={model.selectedMaterial?.id ?? (materialType && 'removed')}
        selectedLabel={materialType?.displayName || materialType?.name}
        emptyText="Add a material to the plan first."
        {...loadingProps(list)}
        onChange={(id) => model.setMaterial(materials.find((material) => material.id === id))}
      />
      <NumberInput {...form.field('quantity')} suffix="tons" />
      <NumberInput {...form.field('quantityPerHour', { label: 'Rate' })} suffix="tons/hr" />
      <NumberInput
        {...form.field('plannedUnproductiveMinutesPerHour', { label: 'Unproductive time' })}
        suffix="min/hr"
      />
      <div className="col-span-full">
        <MeasurementField
          measurement={model.productionMeasurement}
          defaultLbsPerCubicFoot={model.defaultLbsPerCubicFoot}
          onChange={(measurement) => model.setProductionMeasurement(measurement)}
        />
      </div>
    </FormGrid>
  );
});
