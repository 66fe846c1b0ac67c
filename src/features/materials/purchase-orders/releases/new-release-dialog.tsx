import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { pickByDate } from '@lib/dates/compare-dates';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { RELEASE_INCLUDES } from '../order-includes';

interface Props {
  order: MaterialPurchaseOrder;
  startsApproved?: boolean;
  afterSaveRelease: () => void;
  onClose: () => void;
}

/** A further release of an order, as large as the last one unless the user says otherwise. */
export const NewReleaseDialog = observer(function NewReleaseDialog({
  order,
  afterSaveRelease,
  onClose,
  startsApproved = false,
}: Props) {
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({
      quantity: pickByDate(order.releases, 'createdAt', 'latest')?.quantity ?? null,
      externalReleaseNumber: '',
      isApproved: startsApproved,
    }),
    rules: () => ({ quantity: [validates.presence(), validates.number({ gt: 0 })] }),
    isNew: true,
    submit: ({ quantity, externalReleaseNumber, isApproved }) =>
      saveValues(
        store.create('material-purchase-order-release', { purchaseOrder: order }),
        {
          quantity,
          externalReleaseNumber: externalReleaseNumber.trim() || null,
          status: isApproved ? 'approved' : 'editing',
        },
        { include: RELEASE_INCLUDES },
      ),
    afterSubmit() {
      onClose();
      afterSaveRelease();
    },
  });

  return (
    <FormDialog form={form} title="New Release" onClose={onClose}>
      <NumberInput {...form.field('quantity')} suffix={order.unitOfMeasure?.abbrLabel} takesFocus />
      <TextInput {...form.field('externalReleaseNumber', { label: 'Release number' })} />
      <Checkbox {...form.field('isApproved', { label: 'Approve the release' })} />
    </FormDialog>
  );
});
