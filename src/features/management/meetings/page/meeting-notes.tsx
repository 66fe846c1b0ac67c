import type { RecordOf } from '@core/store/record-types';
import { useTask } from '@core/views/use-task';
import { saveValues } from '@data/persistence/save-values';
import { useNewRecord } from '@data/persistence/use-new-record';
import { NewActionItemDialog } from '@features/management/action-items/form/new-action-item-dialog';
import { ActionItemListItem } from '@features/management/action-items/lists/action-item-list-item';
import { withoutDeleted } from '@records/action-items/without-deleted';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { Form } from '@ui/forms/form';
import { useForm } from '@ui/forms/use-form';
import { editsOf, useFormValues } from '@ui/forms/use-form-values';
import { TextArea } from '@ui/inputs/text-area';
import { List } from '@ui/lists/list';
import { EmptyState } from '@ui/states/empty-state';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  meeting: RecordOf<'meeting'>;
}

export const MeetingTranscript = observer(function MeetingTranscript({ meeting }: Props) {
  const [isEditing, setEditing] = useState(false);

  return (
    <Card
      title="Transcript"
      actions={
        meeting.currentUserCanUpdate &&
        !isEditing && (
          <Btn size="sm" onClick={() => setEditing(true)}>
            Edit Transcript
          </Btn>
        )
      }
    >
      <CardBody>
        {isEditing ? (
          <TranscriptForm meeting={meeting} onDone={() => setEditing(false)} />
        ) : (
          <Markdown text={meeting.transcript || 'Nothing has been written down.'} keepLineBreaks />
        )}
      </CardBody>
    </Card>
  );
});

const TranscriptForm = observer(function TranscriptForm({ meeting, onDone }: Props & { onDone: () => void }) {
  const form = useForm({
    model: useFormValues({ transcript: meeting.transcript ?? '' }),
    submit: (values) => saveValues(meeting, editsOf(values, meeting)),
    afterSubmit: onDone,
  });

  return (
    <Form form={form} onCancel={onDone}>
      <TextArea {...form.field('transcript')} isLabelHidden />
    </Form>
  );
});

export const MeetingActionItems = observer(function MeetingActionItems({ meeting }: Props) {
  const newItem = useNewRecord('action-item');
  const reloadTask = useTask(function* () {
    yield* meeting.reload({ include: 'action-items' });
  });

  const items = withoutDeleted(meeting.actionItems).filter(({ isNew }) => !isNew);
  const open = () =>
    newItem.open({ meeting, source: meeting, responsibleOrganization: meeting.organization });

  return (
    <Card
      title="Action Items"
      actions={
        <Btn size="sm" icon="plus" onClick={open}>
          Add Action Item
        </Btn>
      }
    >
      {items.length === 0 ? (
        <EmptyState isCompact title="No action items" />
      ) : (
        <List aria-label="Action items">
          {items.map((item) => (
            <ActionItemListItem key={item.id} item={item} />
          ))}
        </List>
      )}
      {newItem.record && (
        <NewActionItemDialog
          item={newItem.record}
          onClose={newItem.close}
          afterSave={() => {
            reloadTask.start();
            newItem.close();
          }}
        />
      )}
    </Card>
  );
});
