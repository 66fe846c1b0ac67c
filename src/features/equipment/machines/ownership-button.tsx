import { useNavigate } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { Store } from '@data/store/store';
import { tellOfComingWork } from '@features/crews/schedules/tell-of-coming-work';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { FlashMessages } from '@platform/flash/flash-messages';
import { BRANCH, CUSTOMER } from '@session/navigation/perspectives';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { ClickTaskButton } from '@ui/buttons/click-task-button';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  equipment: RecordOf<'equipment'>;
}

/** Moves a machine from a customer to its branch, or to another customer of the branch. Then it opens the new owner's page. */
export const OwnershipButton = observer(function OwnershipButton({ equipment }: Props) {
  const navigate = useNavigate();
  const { isMemberOfBranch } = useService(SessionUser);
  const [isChoosing, setIsChoosing] = useState(false);
  const owner = equipment.organization;

  const hoistTask = useTask({ policy: 'drop' }, function* (customer: RecordOf<'customer'>) {
    const organization = yield* customer.load('broker');
    if (!organization) return;

    if (yield* trySave(equipment, { organization }, { successMessage: 'Hoisted to the branch.' }))
      navigate(`${BRANCH}.equipments.show`);
  });

  if (!isMemberOfBranch) return null;

  return (
    <>
      {owner?.isA('customer') && (
        <ClickTaskButton icon="arrow-up" onClick={() => hoistTask.perform(owner)}>
          Hoist to Branch
        </ClickTaskButton>
      )}
      <Btn icon="exchange" onClick={() => setIsChoosing(true)}>
        Hand to Customer
      </Btn>

      {isChoosing && <HandOverDialog equipment={equipment} onClose={() => setIsChoosing(false)} />}
    </>
  );
});

const HandOverDialog = observer(function HandOverDialog({
  equipment,
  onClose,
}: Props & { onClose: () => void }) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const navigate = useNavigate();

  const owner = equipment.organization?.isA('customer') ? equipment.organization : null;

  const form = useForm({
    model: useFormValues({ customerId: '' }),
    rules: () => ({ customerId: validates.presence({ description: 'Customer' }) }),
    *submit({ customerId }) {
      const organization = yield* store.find('customer', customerId);

      yield* saveValues(equipment, { organization }, { include: 'organization' });
      flashMessages.success(`Ownership was changed to ${organization.companyName ?? 'the new owner'}.`);
      // A machine of the branch was mostly on the new owner's crews already.
      if (owner) yield* tellOfComingWork(equipment);
    },
    afterSubmit: ({ customerId }) =>
      navigate(`${CUSTOMER}.equipments.show`, { params: { customer_id: customerId } }),
  });

  return (
    <FormDialog
      form={form}
      title="Hand to Customer"
      submitLabel="Change Ownership"
      submittingLabel="Saving"
      onClose={onClose}
    >
      <CustomerPicker {...form.field('customerId')} only={(customer) => customer.id !== owner?.id} />
    </FormDialog>
  );
});
