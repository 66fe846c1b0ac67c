import { useNavigate } from '@core/router/use-route';
import { validates } from '@core/validation/validates';
import { useViewState } from '@core/views/use-view-state';
import type { Membership } from '@records/memberships/membership';
import type { User } from '@records/users/user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { type Contact, MemberLookup } from './member-lookup';
import { MembershipFields } from './membership-fields';

interface Props {
  membership: Membership;
  /** A blank user. It is saved unless the search finds an existing one. */
  person: User;
}

export const NewMembershipForm = observer(function NewMembershipForm({ membership, person }: Props) {
  const navigate = useNavigate();
  const lookup = useViewState(MemberLookup, { membership, person });
  const { foundUser } = lookup;

  const form = useForm<Membership, Membership>({
    model: membership,
    rules: () => ({
      user: [
        validates.inline(
          () => !lookup.isAmbiguous || 'The email address and the mobile number belong to different users.',
        ),
        validates.inline(
          () =>
            !lookup.isFoundLate ||
            `That contact belongs to ${lookup.foundUser?.name ?? 'somebody'}. Save again if that is whom you mean.`,
        ),
      ],
    }),
    beforeValidate: () => lookup.lookAgain(),
    submit: () => lookup.save(),
    afterSubmit: (_draft, saved) => navigate('~memberships.show', { params: { membership_id: saved.id } }),
  });

  function contactField(contact: Contact) {
    const field = form.fieldOf(person, contact);

    return {
      ...field,
      // The server says that the contact is taken. That is no error here, because the user who has it was found.
      error: foundUser ? null : field.error,
      onChange: (text: string) => lookup.type(contact, text),
    };
  }

  return (
    <Form form={form} submitLabel="Save" onCancel={() => navigate('~memberships')}>
      <FormSection
        title="Person"
        description="Someone who already has an account is found by either of these."
        columns={2}
      >
        <TextInput {...contactField('mobileNumber')} type="tel" takesFocus />
        <TextInput {...contactField('emailAddress')} type="email" />

        {foundUser ? (
          <AlertBox role="alert" tone="green" title={foundUser.name} className="col-span-full">
            This person already has an account, and will be added with it. The account keeps its own email
            address and number.
          </AlertBox>
        ) : (
          <TextInput
            {...form.fieldOf(person, 'name')}
            hint={
              lookup.isSearchingForExistingUser
                ? 'Looking for an existing account…'
                : 'A new account is made in this name.'
            }
            className="col-span-full"
          />
        )}
      </FormSection>

      <MembershipFields form={form} />
    </Form>
  );
});
