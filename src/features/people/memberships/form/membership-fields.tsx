import { MembershipKindSelect } from '@features/record-controls/pickers/people-pickers';
import type { Membership } from '@records/memberships/membership';
import { DRIVES_SHIFT_TYPES } from '@records/memberships/trucker-membership';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { TextInput } from '@ui/inputs/text-input';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

/** Says what only a manager can do. New memberships start as "Operations", which is too little for a company's first member. */
function hintOfKind(membership: Membership): string | undefined {
  if (membership.isA('broker-membership')) return 'Only a manager can add members and change settings.';
  if (membership.isA('trucker-membership'))
    return 'Only a manager can answer offers, assign drivers and add trucks.';
  if (membership.isA('customer-membership'))
    return 'Only a manager can approve plans, schedule crews and see projects.';
  return undefined;
}

/** The fields of a membership. The forms for new and for saved ones share them. */
export const MembershipFields = observer(function MembershipFields({
  form,
}: {
  form: Pick<FormController<Membership>, 'model' | 'field' | 'fieldOf'>;
}) {
  const { model } = form;

  return (
    <FormSection title="Membership" columns={2}>
      <MembershipKindSelect {...form.field('kind')} hint={hintOfKind(model)} />
      <TextInput {...form.field('title')} />
      <TextInput {...form.field('externalEmployeeId', { label: 'External employee ID' })} />
      {model.isA('trucker-membership') && (
        <Select
          {...form.fieldOf(model, 'drivesShiftType', { label: 'Drives shifts' })}
          options={keyOptions(DRIVES_SHIFT_TYPES)}
        />
      )}
    </FormSection>
  );
});
