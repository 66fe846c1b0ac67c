import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Loadable } from '@core/tasks/loadable';
import { useTask } from '@core/views/use-task';
import { trySave } from '@data/persistence/try-save';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { formatKey } from '@lib/labels/key-labels';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { DeleteBtn } from '@ui/buttons/delete-btn';
import { Card, CardBody } from '@ui/cards/card';
import { RecordPage } from '@ui/page/record-page';
import { loadingProps } from '@ui/selects/loading-props';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { StatusBadge } from '@ui/status/status-badge';
import { Facts } from '@ui/text/facts';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { IssueForm } from './issue-form';
import { OpenDoorMetadata } from './open-door-metadata';

type Issue = RecordOf<'open-door-issue'>;

interface Props {
  from: Loadable<Issue | null>;
  afterDelete: () => void;
}

export const IssuePage = observer(function IssuePage({ from, afterDelete }: Props) {
  const formatWhen = useFormatWhen();
  const { statuses, metadata } = useService(OpenDoorMetadata);
  const [isEditing, setEditing] = useState(false);

  const setNewStatusTask = useTask({ policy: 'enqueue' }, function* (issue: Issue, status: string) {
    yield* trySave(issue, { status }, { successMessage: 'Status changed successfully' });
  });

  return (
    <RecordPage
      from={from}
      title="Open Door Issue"
      icon="inbox"
      width="narrow"
      header={(issue) => ({
        subtitle: <Facts of={[issue.reportedBy?.name, formatWhen(issue.createdAt)]} />,
        status: <StatusBadge status={issue.status} />,
        actions: issue.isEditable && !isEditing && (
          <>
            <DeleteBtn model={issue} afterDestroy={afterDelete} />
            <Btn icon="edit" onClick={() => setEditing(true)}>
              Edit
            </Btn>
            {issue.status === 'editing' && (
              <Btn variant="primary" onClick={() => setNewStatusTask.start(issue, 'reported')}>
                Report
              </Btn>
            )}
          </>
        ),
      })}
    >
      {(issue) =>
        isEditing ? (
          <IssueForm issue={issue} onDone={() => setEditing(false)} />
        ) : (
          <>
            <Card>
              <CardBody>
                <Markdown text={issue.description} keepLineBreaks />
              </CardBody>
              {issue.status !== 'editing' && (
                <CardBody>
                  <Select<string>
                    label="Status"
                    {...loadingProps(metadata)}
                    value={issue.status}
                    selectedLabel={formatKey(issue.status)}
                    // An issue cannot become a draft again, because its reporter could then change or delete it.
                    options={keyOptions(statuses.filter((status) => status !== 'editing'))}
                    onChange={(status) => setNewStatusTask.start(issue, status)}
                  />
                </CardBody>
              )}
            </Card>
            <CommentThread on={issue} />
            <FileAttachments of={issue} />
          </>
        )
      }
    </RecordPage>
  );
});
