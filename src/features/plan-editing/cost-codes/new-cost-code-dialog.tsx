import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { Store } from '@data/store/store';
import type { Maybe } from '@lib/values/presence';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  customerId: Maybe<string>;
  code: string;
  afterSave: (costCode: RecordOf<'cost-code'>) => void;
  onClose: () => void;
}

export const NewCostCodeDialog = observer(function NewCostCodeDialog({
  customerId,
  code,
  afterSave,
  onClose,
}: Props) {
  const store = useService(Store);
  const [costCode] = useState(() => store.create('cost-code', { customerId, code }));

  const form = useForm({
    model: costCode,
    afterSubmit() {
      afterSave(costCode);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title="New Cost Code" size="sm" onClose={onClose}>
      <TextInput {...form.field('code')} />
      <TextInput {...form.field('description', { blankAsNull: true })} takesFocus />
    </FormDialog>
  );
});
