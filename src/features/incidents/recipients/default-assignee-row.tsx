import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { memberChoices, useMemberOptions } from '@features/management/assignees/member-options';
import { formatKey } from '@lib/labels/key-labels';
import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { Select } from '@ui/selects/select';
import { useWhenOpened } from '@ui/selects/use-when-opened';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  customer: RecordOf<'customer'>;
  kind: string;
}

export const DefaultAssigneeRow = observer(function DefaultAssigneeRow({ customer, kind }: Props) {
  const [isEditing, setEditing] = useState(false);
  const stored = useService(Store)
    .peekAll('customer-incident-default-assignee')
    .find((each) => !each.isNew && each.customerId === customer.id && each.kind === kind);

  if (isEditing) return <Editor {...{ customer, kind, stored }} onDone={() => setEditing(false)} />;

  return (
    <CardRow
      label={formatKey(kind)}
      valueIfBlank="Not set"
      actions={
        <Btn
          size="sm"
          variant="ghost"
          aria-label={`Edit ${formatKey(kind)}`}
          onClick={() => setEditing(true)}
        >
          Edit
        </Btn>
      }
    >
      {stored?.defaultAssignee?.name}
    </CardRow>
  );
});

interface EditorProps extends Props {
  stored: RecordOf<'customer-incident-default-assignee'> | undefined;
  onDone: () => void;
}

const Editor = observer(function Editor({ customer, kind, stored, onDone }: EditorProps) {
  const store = useService(Store);
  const { choices, loading } = useWhenOpened(useMemberOptions({ type: 'customer', id: customer.id }));

  const form = useForm({
    model: useFormValues({ defaultAssigneeId: stored?.defaultAssigneeId ?? null }),
    *submit(values) {
      const { defaultAssigneeId } = editsOf(values, stored);

      if (defaultAssigneeId) {
        const record = stored ?? store.create('customer-incident-default-assignee', { customer, kind });
        yield* saveValues(record, { defaultAssigneeId }, { include: 'customer,default-assignee' });
      } else if (stored && defaultAssigneeId === null) {
        yield* stored.destroyRecord();
      }
    },
    afterSubmit: onDone,
  });

  return (
    <CardBody>
      <Form form={form} submitLabel="Save" onCancel={onDone}>
        <Select<string>
          {...form.field('defaultAssigneeId', { label: formatKey(kind) })}
          {...loading}
          isClearable
          blankLabel="Nobody"
          hint={stored && 'With nobody chosen, there is no default any more.'}
          selectedLabel={stored?.defaultAssignee?.name}
          options={sortBy(memberChoices(choices), 'label')}
        />
      </Form>
    </CardBody>
  );
});
