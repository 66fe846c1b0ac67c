import { useComputedTask } from '@core/views/use-computed-task';
import { saveValues } from '@data/persistence/save-values';
import type { Organization } from '@records/organizations/organization';
import { Card, CardBody } from '@ui/cards/card';
import { useAutosave } from '@ui/inline-editors/use-autosave';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { Switch } from '@ui/inputs/switch';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import {
  type ContactType,
  DEFAULT_CONTACTS,
  isDefaultContact,
  loadDefaultContacts,
} from '../default-contacts';

interface Props {
  organization: Organization;
  userId: string;
  contacts: readonly ContactType[];
  isDisabled: boolean;
}

/** Makes a member one of the organization's default contacts. Each switch saves the organization. */
export const DefaultContactsCard = observer(function DefaultContactsCard({ contacts, ...props }: Props) {
  const skipsCheck = useAutosaveField(
    props.organization,
    'skipReasonableDefaultOperationsContactValidation',
    {
      label: 'Allow any operations contact',
    },
  );

  const loaded = useComputedTask(props.organization.id, () => loadDefaultContacts(props.organization));

  return (
    <Card title="Default Contacts">
      <Loaded from={loaded}>
        {() => contacts.map((type) => <DefaultContactToggle key={type} type={type} {...props} />)}
      </Loaded>
      {!props.isDisabled && (
        <CardBody>
          <Switch {...skipsCheck} hint="Skips the check that the choice is plausible." />
        </CardBody>
      )}
    </Card>
  );
});

const DefaultContactToggle = observer(function DefaultContactToggle(
  props: Omit<Props, 'contacts'> & { type: ContactType },
) {
  const { organization, userId, type, isDisabled } = props;
  const { relation, label } = DEFAULT_CONTACTS[type];

  const field = useAutosave({
    label,
    subject: organization,
    value: isDefaultContact(organization, type, userId),
    save: (isContact) => saveValues(organization, { [`${relation}Id`]: isContact ? userId : null }),
  });

  return (
    <CardBody>
      <Switch
        {...field}
        // If the server refuses, the switch shows the stored value again.
        value={field.error ? isDefaultContact(organization, type, userId) : field.value}
        isDisabled={isDisabled}
        hint={type === 'operations' && 'Makes this person the operations contact.'}
      />
    </CardBody>
  );
});
