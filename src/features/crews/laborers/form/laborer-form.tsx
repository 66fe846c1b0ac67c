import { useService } from '@core/services/use-service';
import { useViewState } from '@core/views/use-view-state';
import {
  CraftClassPicker,
  CredentialClassificationPicker,
  LaborClassificationPicker,
} from '@features/record-controls/pickers/classification-pickers';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { LaborerLoader } from '@records/crews/laborer-loader';
import { Btn } from '@ui/buttons/btn';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { Checkbox } from '@ui/inputs/checkbox';
import { TextInput } from '@ui/inputs/text-input';
import { TextLink } from '@ui/navigation/text-link';
import { observer } from 'mobx-react-lite';
import { CustomerMemberSearch } from './customer-member-search';
import { ResourcesForUser, type ResourcesProps } from './resources-for-user';

interface Props extends ResourcesProps {
  afterSave: (userId: string) => void;
  onCancel: () => void;
}

/** Edits a person's classifications and credentials. Without `laborers`, the user first chooses a person to add. */
export const LaborerForm = observer(function LaborerForm(props: Props) {
  const person = useViewState(ResourcesForUser, props);
  const activeLaborers = useService(LaborerLoader).forCustomer(props.customerId);
  const form = useForm({
    model: person,
    afterSubmit() {
      // The list of active laborers stays open beside the form, and it loads only when it is opened.
      activeLaborers.refresh();
      props.afterSave(person.userId ?? '');
    },
    relationLabels: { laborers: 'Classifications', userCredentials: 'Credentials' },
  });

  return (
    <Form form={form} submitLabel="Save" onCancel={props.onCancel}>
      <FormSection columns={2}>
        {!props.laborers && (
          <CustomerMemberSearch
            {...form.field('userId', { label: 'Member' })}
            customerId={props.customerId}
            hint={
              <>
                Somebody new first <TextLink to="~memberships.new">becomes a member</TextLink>.
              </>
            }
          />
        )}
        <TextInput
          {...form.field('externalLaborerId', { label: 'External ID' })}
          hint="External ID will be inherited from the membership employee ID unless overridden at the laborer level."
        />
      </FormSection>

      {person.laborers.map((draft, index) => (
        <FormSection
          key={draft.key}
          title={person.laborers.length > 1 ? `Classification ${index + 1}` : 'Classification'}
          columns={2}
        >
          <LaborClassificationPicker
            {...form.fieldOf(draft, 'laborClassificationId', { label: 'Classification' })}
            only={({ id }) =>
              person.laborers.every((other) => other === draft || other.laborClassificationId !== id)
            }
          />
          <CraftClassPicker {...form.fieldOf(draft, 'craftClassId')} isClearable />
          <TextInput {...form.fieldOf(draft, 'nickname')} hint="Shown on crew boards." />
          <BusinessUnitPicker
            {...form.fieldOf(draft, 'businessUnitIds', { label: 'Business Units' })}
            isMultiple
          />

          <div className="col-span-full flex items-center justify-between gap-3">
            <Checkbox {...form.fieldOf(draft, 'isActive')} />
            <Btn
              variant="ghost"
              size="sm"
              icon="trash-alt"
              isDisabled={form.isSubmitting || (!props.laborers && person.laborers.length === 1)}
              isPending={person.removeLaborerTask.isRunning}
              onClick={() => person.removeLaborerTask.start(draft)}
            >
              Remove
            </Btn>
          </div>
        </FormSection>
      ))}

      <Btn
        icon="plus"
        className="justify-self-start"
        isDisabled={form.isSubmitting}
        onClick={() => person.addLaborer()}
      >
        Add Classification
      </Btn>

      <FormSection title="Credentials">
        {person.userCredentials.map((draft) => (
          <fieldset key={draft.credential?.id ?? draft.userCredentialClassificationId} className="min-w-0">
            <legend className="mb-1 max-w-full truncate font-medium">{draft.name}</legend>
            <div className="grid grid-cols-[1fr_auto] items-end gap-3 sm:grid-cols-[1fr_1fr_auto]">
              <DateInput {...form.fieldOf(draft, 'issuedOn')} tense="past" isClearable />
              <DateInput {...form.fieldOf(draft, 'expiresOn')} tense="future" isClearable />
              <Btn
                variant="ghost"
                icon="trash-alt"
                aria-label={`Remove ${draft.name}`}
                isDisabled={form.isSubmitting}
                onClick={() => person.removeUserCredential(draft)}
              />
            </div>
          </fieldset>
        ))}

        <CredentialClassificationPicker
          label="Add a credential"
          customerId={props.customerId}
          value={null}
          only={({ id }) => !person.takenClassificationIds.includes(id)}
          onChange={(id: string) => person.addUserCredential(id)}
        />
      </FormSection>
    </Form>
  );
});
