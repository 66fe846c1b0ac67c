import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { type MaterialType, START_SITE_TYPES } from '@records/materials/material-type';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { followUp } from '@ui/forms/follow-up';
import { Form } from '@ui/forms/form';
import type { FormController } from '@ui/forms/form-controller';
import { FormDialog } from '@ui/forms/form-dialog';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { loadingProps } from '@ui/selects/loading-props';
import { RecordMultiSelect } from '@ui/selects/record-multi-select';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { descendsFrom } from './type-tree';

interface Props {
  type: MaterialType;
  onDone: (saved?: MaterialType) => void;
}

function useTypeForm({ type, onDone }: Props) {
  return useForm({
    model: type,
    // A name must be unique beneath its parent type, so the validation needs the parent.
    *beforeValidate() {
      yield* type.load('parentMaterialType');
    },
    *submit(): Flow<unknown> {
      yield* type.save();
      // The server calculates the new qualified names only after the save, so they must be loaded again.
      yield* followUp(type, () => type.reload());
      return type;
    },
    successMessage: 'Material type saved successfully',
    afterSubmit: () => onDone(type),
  });
}

export const MaterialTypeForm = observer(function MaterialTypeForm(props: Props) {
  const form = useTypeForm(props);

  return (
    <Form form={form} onCancel={() => props.onDone()}>
      <TypeFields form={form} type={props.type} />
    </Form>
  );
});

export const NewSubTypeDialog = observer(function NewSubTypeDialog({
  parentName,
  ...props
}: Props & { parentName: string }) {
  const form = useTypeForm(props);

  return (
    <FormDialog form={form} title={`New Type of ${parentName}`} size="lg" onClose={() => props.onDone()}>
      <TypeFields form={form} type={props.type} />
    </FormDialog>
  );
});

const TypeFields = observer(function TypeFields({
  form,
  type,
}: {
  form: FormController<MaterialType>;
  type: MaterialType;
}) {
  const supplierId = type.materialSupplierId;
  const nameField = form.field('name');
  // The server has copied the first name into the display name, which all pages show.
  const [hasCopiedName] = useState(!type.isNew && type.displayName === type.name);

  function rename(name: typeof type.name) {
    if (hasCopiedName && type.displayName === type.name) type.displayName = name;
    nameField.onChange(name);
  }

  return (
    <>
      <FormSection columns={2}>
        <TextInput {...nameField} onChange={rename} takesFocus={type.isNew} />
        <TextInput {...form.field('displayName')} hint="Shown in place of the name." />
        <ParentSelect form={form} type={type} />
        <Select<'MaterialSite' | 'JobSite'>
          {...form.field('startSiteType', { label: 'Hauled from' })}
          options={START_SITE_TYPES}
          isClearable
        />
        <TextInput {...form.field('externalMaterialTypeId', { label: 'External ID' })} />
        <NumberInput {...form.field('lbsPerCubicFoot', { label: 'Pounds per cubic foot' })} />
        <TextArea {...form.field('description')} className="col-span-full" />
      </FormSection>

      <FormSection title="Material sites">
        <SitesSelect
          {...form.field('supplyMaterialSites', { label: 'Supplied by' })}
          supplierId={supplierId}
        />
        <SitesSelect {...form.field('dumpMaterialSites', { label: 'Taken in by' })} supplierId={supplierId} />
      </FormSection>
    </>
  );
});

const ParentSelect = observer(function ParentSelect({
  form,
  type,
}: {
  form: FormController<MaterialType>;
  type: MaterialType;
}) {
  const store = useService(Store);
  const options = useService(MaterialTypeOptions);
  const { generic } = options;
  const own = type.materialSupplierId ? options.forSupplier(type.materialSupplierId) : undefined;

  const types = [...(own?.value ?? []), ...(generic.value ?? [])];
  const parentIds = new Map(types.map((each) => [each.id, each.parentMaterialTypeId]));
  const parentIdOf = (id: string) =>
    parentIds.get(id) ?? store.peek('material-type', id)?.parentMaterialTypeId;

  return (
    <Select<string>
      {...form.field('parentMaterialTypeId', { label: 'Parent type' })}
      {...loadingProps(own?.errors.length || own?.isLoading ? own : generic)}
      options={types
        .filter((each) => type.isNew || !descendsFrom(each, type.id, parentIdOf))
        .map((each) => ({
          value: each.id,
          label: each.displayName || (each.name ?? ''),
          description: each.fullyQualifiedName,
        }))}
      selectedLabel={type.parentMaterialType?.displayName}
      isClearable
    />
  );
});

type SitesSelectProps = Omit<
  React.ComponentProps<typeof RecordMultiSelect<MaterialType['supplyMaterialSites'][number]>>,
  'records' | 'labelOf'
> & { supplierId: string | null };

const SitesSelect = observer(function SitesSelect({ supplierId, ...props }: SitesSelectProps) {
  const queryAll = useService(QueryAll);

  const search = useServerSearch(
    (text) =>
      queryAll.perform('material-site', {
        filter: {
          ...(supplierId && { 'material-supplier': supplierId }),
          ...(text && { operating_status: 'active', q: text.toLowerCase() }),
        },
        include: 'material-supplier',
      }),
    { loadsAll: supplierId !== null, debounce: 600 },
  );

  return (
    <RecordMultiSelect
      {...props}
      {...search}
      labelOf="name"
      descriptionOf={(site) => site.materialSupplier?.name}
    />
  );
});
