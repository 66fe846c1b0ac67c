import type { Developer } from '@records/developers/developer';
import type { FormController } from '@ui/forms/form-controller';
import { TextInput } from '@ui/inputs/text-input';
import { observer } from 'mobx-react-lite';

export const DeveloperFields = observer(function DeveloperFields({
  form,
}: {
  form: FormController<Developer>;
}) {
  return (
    <>
      <TextInput {...form.field('name')} takesFocus />
      <TextInput
        {...form.field('externalDeveloperId', { label: 'External ID' })}
        hint="What your other systems call this developer."
      />
      <TextInput {...form.field('weigherSealLabel')} />
    </>
  );
});
