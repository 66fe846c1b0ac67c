import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import { UnitOfMeasurePicker } from '@features/record-controls/pickers/classification-pickers';
import {
  MaterialSupplierPicker,
  MaterialTypePicker,
} from '@features/record-controls/pickers/material-pickers';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { canWork } from '@lib/hauling/who-can-work';
import { countOf } from '@lib/text/pluralize';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { Form } from '@ui/forms/form';
import { FormGrid, FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { SegmentedInput } from '@ui/inputs/segmented-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { DeleteOrderBtn } from './delete-order-btn';
import { OrderDraft, type OrderFormProps } from './order-draft';
import { OrderSiteSelect } from './order-site-select';

const FLOWS = [
  { value: 'order', label: 'None for now' },
  { value: 'releases', label: 'Create releases' },
] as const;

export const OrderForm = observer(function OrderForm(props: OrderFormProps) {
  const { order, brokerId, customerId } = props;
  const navigate = useNavigate();
  const { timeZoneId } = useService(NavHierarchy);
  const draft = useViewState(OrderDraft, props);

  const form = useForm({
    model: draft,
    submit: () => draft.save(),
    afterSubmit: (_, saved) =>
      navigate('~material-purchase-orders.show', {
        params: { material_purchase_order_id: saved.id },
      }),
  });

  return (
    <Form
      form={form}
      onCancel={() => navigate(order ? '~material-purchase-orders.show' : '~material-purchase-orders')}
      deletion={
        order && <DeleteOrderBtn order={order} label="Delete" size="base" isDisabled={form.isSubmitting} />
      }
    >
      <FormSection columns={2}>
        {!customerId && (
          <CustomerPicker {...form.field('customerId')} only={canWork} className="col-span-full" />
        )}
        <OrderSiteSelect
          {...form.field('materialSiteId')}
          brokerId={brokerId}
          onSelect={(site) =>
            draft.setSupplier(site ? site.materialSupplierId : draft.materialSupplierId, site?.id)
          }
        />
        <MaterialSupplierPicker
          {...form.field('materialSupplierId')}
          onChange={(id: string) => draft.setSupplier(id)}
        />
        <MaterialTypePicker
          {...form.field('materialTypeId')}
          only={(type) =>
            !draft.materialSupplierId ||
            !type.hasMaterialSupplier ||
            type.materialSupplierId === draft.materialSupplierId
          }
          className="col-span-full"
        />
        <NumberInput {...form.field('quantity')} />
        <UnitOfMeasurePicker
          {...form.field('unitOfMeasureId')}
          only={(unit) => unit.serviceTypes.some(({ isMaterial }) => isMaterial)}
        />
      </FormSection>

      <FormSection title="Terms" columns={2}>
        <DateTimeInput
          {...form.field('transactionAtMin', { label: 'Tickets from' })}
          timeZoneId={timeZoneId}
          isClearable
        />
        <DateTimeInput
          {...form.field('transactionAtMax', { label: 'Tickets until' })}
          timeZoneId={timeZoneId}
          isUpperLimit
          // A new order that has no first day is for tickets to come.
          tense={draft.isNew && !draft.transactionAtMin ? 'future' : 'upcoming'}
          since={draft.transactionAtMin}
          isClearable
        />
        <TextInput {...form.field('externalPurchaseOrderId', { label: 'Purchase order number' })} />
        <TextInput {...form.field('externalSalesOrderId', { label: 'Sales order number' })} />
        <Checkbox
          {...form.field('isManagingRedemption', { label: 'Manage redemption' })}
          hint="The supplier redeems each release with its ticket number."
        />
        <Checkbox
          {...form.field('isDefaultNotManagingRedemption', { label: 'Start new orders without it' })}
          hint="Remembered on this device."
        />
        {draft.isNew && <Checkbox {...form.field('shouldApproveOrder', { label: 'Approve the order' })} />}
      </FormSection>

      <FormSection title="Releases">
        <SegmentedInput
          {...form.field('selectedFlow', { label: 'Releases' })}
          isLabelHidden
          options={FLOWS}
        />

        {draft.selectedFlow === 'releases' && (
          <FormGrid columns={2}>
            <Checkbox {...form.field('isTokensOnly')} hint="The releases have no outside numbers." />
            <Checkbox {...form.field('shouldApproveReleases', { label: 'Approve the releases' })} />
            {draft.isTokensOnly ? (
              <NumberInput {...form.field('releaseCount', { label: 'Number of releases' })} />
            ) : (
              <TextArea
                {...form.field('releaseNumbers')}
                hint={
                  draft.releaseNumbers
                    ? `This adds ${countOf(draft.newReleaseNumbers.length, 'release')}.`
                    : 'One on each line.'
                }
              />
            )}
            <NumberInput {...form.field('releaseQuantity', { label: 'Each release holds' })} />
          </FormGrid>
        )}
      </FormSection>
    </Form>
  );
});
