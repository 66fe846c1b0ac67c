import { useParam } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { useNewRecord } from '@data/persistence/use-new-record';
import { DeveloperPicker } from '@features/record-controls/pickers/organization-pickers';
import type { Developer } from '@records/developers/developer';
import { SessionUser } from '@session/user/session-user';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { type ClearableProps, pickHandler } from '@ui/inputs/input-props';
import { observer } from 'mobx-react-lite';
import { DeveloperFields } from './developer-fields';

/** Chooses a developer. Members of the branch can also add a missing one. */
export const DeveloperSelect = observer(function DeveloperSelect(props: ClearableProps<string>) {
  const { isMemberOfBranch } = useService(SessionUser);
  const brokerId = useParam('branch_id');
  const added = useNewRecord('developer');

  return (
    <>
      <DeveloperPicker
        {...props}
        onCreate={isMemberOfBranch ? (name) => added.open({ brokerId, name }) : undefined}
      />

      {added.record && (
        <DeveloperForm developer={added.record} afterSave={pickHandler(props)} onClose={added.close} />
      )}
    </>
  );
});

interface DeveloperFormProps {
  developer: Developer;
  afterSave: (id: string) => void;
  onClose: () => void;
}

const DeveloperForm = observer(function DeveloperForm({ developer, afterSave, onClose }: DeveloperFormProps) {
  const form = useForm({
    model: developer,
    afterSubmit() {
      afterSave(developer.id);
      onClose();
    },
  });

  return (
    <FormDialog form={form} title="New Developer" size="sm" onClose={onClose}>
      <DeveloperFields form={form} />
    </FormDialog>
  );
});
