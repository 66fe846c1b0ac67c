import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import { BatchRows } from '@features/equipment/batches/batch-rows';
import { EquipmentClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { FlashMessages } from '@platform/flash/flash-messages';
import { EquipmentMetadata } from '@records/equipment/equipment-metadata';
import { MobilizationMethods } from '@records/equipment/mobilization-methods';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { EquipmentBatch, type EquipmentRow } from './equipment-batch';
import { useOwner } from './use-owner';

/** Edits one machine. Without `equipment`, it adds any number of machines to the page's customer or branch. */
export const EquipmentForm = observer(function EquipmentForm({
  equipment,
}: {
  equipment?: RecordOf<'equipment'>;
}) {
  const navigate = useNavigate();
  const flashMessages = useService(FlashMessages);
  const owner = useOwner();
  const batch = useViewState(EquipmentBatch, { owner, equipment });

  const form = useForm({
    model: batch,
    isNew: !equipment,
    relationLabels: { rows: 'Equipment' },
    beforeValidate: () => batch.splitAll(),
    afterSubmit() {
      const [first = equipment, ...further] = batch.saved;

      // The list of active machines stays open beside the form, and it loads only when it is opened.
      owner.equipment.refresh();
      flashMessages.success(further.length > 0 ? `${batch.saved.length} pieces added.` : 'Equipment saved.');
      navigate('~equipments.show', { params: { equipment_id: first?.id } });
    },
  });

  return (
    <Form form={form} onCancel={() => navigate(equipment ? '~equipments.show' : '~equipments')}>
      <BatchRows batch={batch} kind="Equipment" isDisabled={form.isSubmitting}>
        {(row) => <EquipmentFields form={form} row={row} />}
      </BatchRows>
    </Form>
  );
});

const EquipmentFields = observer(function EquipmentFields({
  form,
  row,
}: {
  form: Pick<FormController<object>, 'fieldOf'>;
  row: EquipmentRow;
}) {
  const { metadata, modelsByManufacturer, yearOptions } = useService(EquipmentMetadata);
  const methods = useService(MobilizationMethods);

  /** A text field with a list of known texts. The user can also type a new one. */
  function openChoice(
    name: 'manufacturerName' | 'modelDescription',
    label: string,
    texts: readonly string[],
  ) {
    const field = form.fieldOf(row, name, { label });

    return (
      <Select
        {...field}
        {...loadingProps(metadata)}
        options={keyOptions(texts, String)}
        selectedLabel={field.value}
        onCreate={field.onChange}
        isClearable
      />
    );
  }

  return (
    <>
      <FormGrid>
        <TextInput {...form.fieldOf(row, 'nickname')} />
        <TextInput
          {...form.fieldOf(row, 'externalEquipmentId', { label: 'External ID' })}
          hint={!row.record && 'For several alike, put commas between the IDs.'}
        />
        <EquipmentClassificationPicker
          {...form.fieldOf(row, 'equipmentClassificationId', { label: 'Classification' })}
        />
        <Select
          {...form.fieldOf(row, 'mobilizationMethod')}
          {...loadingProps(methods.metadata)}
          options={keyOptions(methods.options)}
          blankLabel="Same as the classification"
          isClearable
        />
        {openChoice('manufacturerName', 'Manufacturer', Object.keys(modelsByManufacturer))}
        {openChoice('modelDescription', 'Model', modelsByManufacturer[row.manufacturerName ?? ''] ?? [])}
        <Select
          {...form.fieldOf(row, 'year')}
          options={keyOptions(yearOptions.toReversed(), String)}
          selectedLabel={row.year}
          isClearable
        />
        <TextInput {...form.fieldOf(row, 'serialNumber')} />
        <NumberInput {...form.fieldOf(row, 'weightLbs', { label: 'Weight' })} suffix="lbs" />
        <TextInput {...form.fieldOf(row, 'groupName', { label: 'Group' })} />
        <TextArea {...form.fieldOf(row, 'description')} className="col-span-full" />
      </FormGrid>

      <div className="flex flex-wrap gap-x-6 gap-y-2">
        <Checkbox {...form.fieldOf(row, 'isActive')} />
        <Checkbox {...form.fieldOf(row, 'isOffRoad')} />
        <Checkbox {...form.fieldOf(row, 'isRented')} />
      </div>
    </>
  );
});
