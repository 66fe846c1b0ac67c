import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { isListed } from '@data/loading/record-list';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { MaterialPurchaseOrder } from '@records/purchase-orders/material-purchase-order';
import { Btn } from '@ui/buttons/btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { EmptyState } from '@ui/states/empty-state';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RELEASE_INCLUDES } from '../order-includes';
import { ReleaseItem } from './release-item';

interface Props {
  order: MaterialPurchaseOrder;
  afterSaveRelease: () => void;
}

export const OrderReleases = observer(function OrderReleases({ order, afterSaveRelease }: Props) {
  const [isCreatingRelease, setCreatingRelease] = useState(false);
  const releases = order.releases.filter(isListed);
  const unapproved = releases.filter(({ status }) => status === 'editing');

  return (
    <Card
      title="Releases"
      actions={
        <>
          {unapproved.length > 0 && (
            <Btn
              size="sm"
              onClick={() => unapproved.forEach((release) => release.approveReleaseTask.start())}
            >
              Approve All
            </Btn>
          )}
          <Btn size="sm" icon="plus" onClick={() => setCreatingRelease(true)}>
            New Release
          </Btn>
        </>
      }
    >
      {releases.length === 0 ? (
        <EmptyState title="No releases yet" isCompact />
      ) : (
        <List aria-label="Releases">
          {releases.map((release) => (
            <ReleaseItem key={release.id} release={release} />
          ))}
        </List>
      )}

      {isCreatingRelease && (
        <NewReleaseDialog {...{ order, afterSaveRelease }} onClose={() => setCreatingRelease(false)} />
      )}
    </Card>
  );
});

const NewReleaseDialog = observer(function NewReleaseDialog({
  order,
  afterSaveRelease,
  onClose,
}: Props & { onClose: () => void }) {
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({
      quantity: order.releases.at(-1)?.quantity ?? null,
      externalReleaseNumber: '',
      isApproved: false,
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
