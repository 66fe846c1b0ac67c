import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { validates } from '@core/validation/validates';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { trySave } from '@data/persistence/try-save';
import { referenceTo } from '@data/server/reference-to';
import { Store } from '@data/store/store';
import { type Company, ownedBy } from '@features/management/companies/company';
import { joinPresent } from '@lib/text/join';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CultureValueOptions } from './culture-value-options';

type CultureValue = RecordOf<'culture-value'>;

const EDITORS = {
  broker: 'isManagerMemberOfBranch',
  customer: 'isManagerMemberOfCustomer',
  trucker: 'isManagerMemberOfTrucker',
} as const;

export const CultureValuesPanel = observer(function CultureValuesPanel({ company }: { company: Company }) {
  const user = useService(SessionUser);
  const values = useService(CultureValueOptions).forOrganization(referenceTo(company));
  const [edited, setEdited] = useState<CultureValue | 'new'>();
  const canEdit = user.isAdmin || user[EDITORS[company.type]];

  const moveUpTask = useTask({ policy: 'drop' }, function* (value: CultureValue) {
    const sequencePosition = (values.value ?? []).indexOf(value) - 1;

    // Reloads all values, because another one has changed its place, too.
    if (yield* trySave(value, { sequencePosition })) yield* values.reload();
  });

  return (
    <Card
      title="Values"
      actions={
        canEdit && (
          <Btn size="sm" icon="plus" onClick={() => setEdited('new')}>
            Add Value
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Culture Values"
        from={values}
        empty={{ title: 'No culture values yet', isCompact: true }}
      >
        {(value) => (
          <ListItem
            title={value.name}
            subtitle={value.description}
            actions={
              canEdit && (
                <>
                  {value !== values.value?.[0] && (
                    <Btn
                      size="sm"
                      variant="ghost"
                      icon="arrow-up"
                      aria-label={joinPresent(['Move', value.name, 'up'])}
                      onClick={() => moveUpTask.start(value)}
                    />
                  )}
                  <Btn
                    size="sm"
                    variant="ghost"
                    icon="edit"
                    aria-label={joinPresent(['Edit', value.name])}
                    onClick={() => setEdited(value)}
                  />
                  <DeleteBtn model={value} size="sm" />
                </>
              )
            }
          />
        )}
      </LoadedList>
      {edited && (
        <CultureValueDialog
          company={company}
          value={edited === 'new' ? undefined : edited}
          onClose={() => setEdited(undefined)}
        />
      )}
    </Card>
  );
});

interface DialogProps {
  company: Company;
  value?: CultureValue;
  onClose: () => void;
}

const CultureValueDialog = observer(function CultureValueDialog({ company, value, onClose }: DialogProps) {
  const store = useService(Store);

  const form = useForm({
    model: useFormValues({ name: value?.name ?? '', description: value?.description ?? '' }),
    rules: () => ({ name: validates.presence({ message: 'Title cannot be blank' }) }),
    isNew: !value,
    submit: (values) =>
      saveValues(value ?? store.create('culture-value', ownedBy(company)), editsOf(values, value)),
    afterSubmit: onClose,
  });

  return (
    <FormDialog form={form} title={value ? 'Edit Culture Value' : 'New Culture Value'} onClose={onClose}>
      <TextInput {...form.field('name', { label: 'Title' })} />
      <TextArea {...form.field('description')} />
    </FormDialog>
  );
});
