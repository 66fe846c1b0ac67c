import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { useNewRecord } from '@data/persistence/use-new-record';
import { SessionUser } from '@session/user/session-user';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card } from '@ui/cards/card';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { TextInput } from '@ui/inputs/text-input';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Facts } from '@ui/text/facts';
import { observer } from 'mobx-react-lite';

type Participant = RecordOf<'incident-participant'>;

export const IncidentParticipants = observer(function IncidentParticipants({
  incident,
}: {
  incident: RecordOf<'safety-incident'>;
}) {
  const { isPeersContactInfoHidden } = useService(SessionUser);
  const newParticipant = useNewRecord('incident-participant');

  const participants = useComputedTask(incident, function* (shown) {
    yield* shown.reload({ include: 'incident-participants' });
    return shown.incidentParticipants.filter(({ isNew }) => !isNew);
  });

  return (
    <Card
      title="Participants"
      actions={
        incident.isEditable && (
          <Btn size="sm" icon="user-plus" onClick={() => newParticipant.open({ incident })}>
            Add Participant
          </Btn>
        )
      }
    >
      <LoadedList
        aria-label="Participants"
        from={participants}
        empty={{ title: 'No participants', isCompact: true }}
      >
        {(person) => (
          <ListItem
            title={person.name}
            subtitle={
              !isPeersContactInfoHidden && (
                <Facts of={[person.emailAddress, person.mobileNumberFormatted ?? person.mobileNumber]} />
              )
            }
            actions={
              incident.isEditable && (
                <DeleteBtn model={person} size="sm" label="Remove" afterDestroy={participants.retry} />
              )
            }
          />
        )}
      </LoadedList>
      {newParticipant.record && (
        <ParticipantDialog
          participant={newParticipant.record}
          afterSave={participants.retry}
          onClose={newParticipant.close}
        />
      )}
    </Card>
  );
});

interface DialogProps {
  participant: Participant;
  afterSave: () => void;
  onClose: () => void;
}

const ParticipantDialog = observer(function ParticipantDialog({
  participant,
  afterSave,
  onClose,
}: DialogProps) {
  const form = useForm({
    model: participant,
    afterSubmit() {
      onClose();
      afterSave();
    },
  });

  return (
    <FormDialog form={form} title="New Participant" onClose={onClose}>
      <TextInput {...form.field('name')} />
      <TextInput {...form.field('emailAddress', { blankAsNull: true })} type="email" />
      <TextInput {...form.field('mobileNumber', { blankAsNull: true })} type="tel" />
    </FormDialog>
  );
});
