import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { saveValues } from '@data/persistence/save-values';
import {
  memberChoices,
  type OrganizationRef,
  useMemberOptions,
} from '@features/management/assignees/member-options';
import { formatKey } from '@lib/labels/key-labels';
import { uniqBy } from '@lib/lists/uniq';
import { IncidentMetadata } from '@records/incidents/incident-metadata';
import { incidentTypeLabel } from '@records/incidents/incident-title';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';

interface Props {
  organization: OrganizationRef;
  subscription?: RecordOf<'incident-subscription'>;
  /** Creates the record for a new subscription. */
  build: () => RecordOf<'incident-subscription'>;
  onClose: () => void;
}

export const SubscriptionDialog = observer(function SubscriptionDialog({
  organization,
  subscription,
  build,
  onClose,
}: Props) {
  const { kindsByType, metadata } = useService(IncidentMetadata);
  const { choices, loading } = useWhenOpened(useMemberOptions(organization));

  const form = useForm({
    model: useFormValues({ userId: subscription?.userId ?? null, kind: subscription?.kind ?? null }),
    isNew: !subscription,
    rules: () => ({ userId: validates.presence() }),
    submit: (values) => saveValues(subscription ?? build(), editsOf(values, subscription)),
    successMessage: 'Incident subscription saved successfully.',
    afterSubmit: onClose,
  });

  // If two types share a kind, that is one subscription. The list offers it only once.
  const kinds = Object.entries(kindsByType).flatMap(([type, ofType = []]) =>
    ofType.map((value) => ({ value, label: formatKey(value), group: incidentTypeLabel(type) })),
  );

  return (
    <FormDialog form={form} title={subscription ? 'Edit Subscription' : 'New Subscription'} onClose={onClose}>
      <Select<string>
        {...form.field('userId', { label: 'User' })}
        {...loading}
        options={memberChoices(choices)}
        selectedLabel={subscription?.user?.name}
      />
      <Select<string>
        {...form.field('kind')}
        {...loadingProps(metadata)}
        isClearable
        blankLabel="All kinds"
        options={uniqBy(kinds, 'value')}
      />
    </FormDialog>
  );
});
