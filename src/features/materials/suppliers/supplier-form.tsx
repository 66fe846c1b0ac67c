import { useNavigate } from '@core/router/use-route';
import type { MaterialSupplier } from '@records/materials/material-supplier';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { PlanMaterialRules } from './plan-material-rules';

export const SupplierForm = observer(function SupplierForm({ supplier }: { supplier: MaterialSupplier }) {
  const navigate = useNavigate();
  const form = useForm({
    model: supplier,
    afterSubmit: () =>
      navigate('~material-suppliers.show', { params: { material_supplier_id: supplier.id } }),
  });

  return (
    <Form
      form={form}
      submitLabel="Save"
      onCancel={() => navigate(supplier.id ? '~material-suppliers.show.profile' : '~material-suppliers')}
    >
      <FormSection columns={2}>
        <TextInput {...form.field('name')} takesFocus={supplier.isNew} />
        <TextInput {...form.field('externalMaterialSupplierId', { label: 'External ID' })} />
        <TextInput {...form.field('phoneNumber')} type="tel" />
        <TextInput {...form.field('url', { label: 'Website' })} placeholder="https://" />
      </FormSection>

      <PlanMaterialRules form={form} of={supplier} />

      <FormSection title="Settings">
        <Checkbox
          {...form.field('materialTransactionIntegration', { label: 'Ticket integration' })}
          hint="Tickets arrive from the supplier's scales."
        />
        <Checkbox {...form.field('isControlledByBroker', { label: 'Controlled by the branch' })} />
        <Checkbox {...form.field('isActive')} hint="Inactive suppliers are left out of the list." />
      </FormSection>
    </Form>
  );
});
