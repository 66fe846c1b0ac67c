import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useRecord } from '@data/loading/use-record';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { addressField, addressValues } from '@ui/addresses/address-field';
import { AddressPicker } from '@ui/addresses/address-picker';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { FieldLayout } from '@ui/inputs/field';
import { type ClearableProps, pickHandler } from '@ui/inputs/input-props';
import { TextInput } from '@ui/inputs/text-input';
import { Select } from '@ui/selects/select';
import { useServerSearch } from '@ui/selects/use-server-search';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

const MOST_OFFERED = 50;

interface OfCustomer {
  customerId: Maybe<string>;
}

/** Holds the id of one of a customer's active job sites, and adds one that is missing. */
export const JobSitePicker = observer(function JobSitePicker(props: ClearableProps<string> & OfCustomer) {
  const { customerId, value } = props;
  const store = useService(Store);
  const [newName, setNewName] = useState<string | null>(null);

  const { records, ...search } = useServerSearch(
    (q) =>
      store.query('job-site', {
        filter: { customer: customerId, 'is-active': true, q },
        sort: '-created-at',
        page: { limit: MOST_OFFERED },
      }),
    { minLength: 1 },
  );

  return (
    <>
      <Select<string>
        {...props}
        {...search}
        options={records.map((site) => ({
          value: site.id,
          label: site.name ?? '',
          description: site.address,
        }))}
        selectedLabel={useRecord('job-site', value)?.name}
        onCreate={setNewName}
      />

      {newName !== null && (
        <FieldLayout value="stacked">
          <NewJobSiteDialog
            customerId={customerId}
            name={newName}
            onCreate={pickHandler(props)}
            onClose={() => setNewName(null)}
          />
        </FieldLayout>
      )}
    </>
  );
});

const NewJobSiteDialog = observer(function NewJobSiteDialog(
  props: OfCustomer & { name: string; onCreate: (id: string) => void; onClose: () => void },
) {
  const { customerId, name, onCreate, onClose } = props;
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({ name, ...addressValues(null, 'address') }),
    rules: () => ({ name: validates.presence(), address: validates.presence() }),
    isNew: true,
    submit: (values) => saveValues(store.create('job-site', { customerId }), values),
    afterSubmit(_values, site) {
      onCreate(site.id);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title="New Job Site" onClose={onClose}>
      <TextInput {...form.field('name')} takesFocus />
      <AddressPicker {...addressField(form, 'address')} />
    </FormDialog>
  );
});
