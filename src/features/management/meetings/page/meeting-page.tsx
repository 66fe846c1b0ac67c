import type { RecordOf } from '@core/store/record-types';
import { useViewState } from '@core/views/use-view-state';
import type { Company } from '@features/management/companies/company';
import { FileAttachments } from '@features/record-controls/attachments/file-attachments';
import { CommentThread } from '@features/record-controls/comments/comment-thread';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { CardRow } from '@ui/cards/card-row';
import { Markdown } from '@ui/text/markdown';
import { observer } from 'mobx-react-lite';
import { MeetingAttendees } from './meeting-attendees';
import { MeetingChanges } from './meeting-changes';
import { MeetingActionItems, MeetingTranscript } from './meeting-notes';
import { MeetingPlans } from './meeting-plans';

const TIMES = [
  { field: 'startAt', label: 'Start' },
  { field: 'endAt', label: 'End' },
] as const;

interface Props {
  meeting: RecordOf<'meeting'>;
  host: Company;
}

export const MeetingPage = observer(function MeetingPage({ meeting, host }: Props) {
  const formatWhen = useFormatWhen();
  const changes = useViewState(MeetingChanges, { meeting });
  const parts = { meeting, host, changes };

  return (
    <div className="grid grid-cols-1 items-start gap-4 lg:grid-cols-[minmax(0,3fr)_minmax(0,2fr)]">
      <Card title="Details" className="lg:col-span-2">
        {meeting.description && (
          <CardBody>
            <Markdown text={meeting.description} keepLineBreaks />
          </CardBody>
        )}
        {!meeting.description && changes.descriptionTask.isRunning && (
          <CardBody>
            <output className="text-ink-muted">The description is being written…</output>
          </CardBody>
        )}
        {TIMES.map(({ field, label }) => (
          <CardRow
            key={field}
            label={label}
            valueIfBlank="Not set"
            actions={
              meeting.currentUserCanUpdate &&
              (field === 'startAt' || meeting.startAt) && (
                <Btn
                  size="sm"
                  variant="ghost"
                  isPending={changes.stampNowTask.isRunning}
                  onClick={() => changes.stampNowTask.start(field)}
                >
                  {label} Now
                </Btn>
              )
            }
          >
            {formatWhen(meeting[field], { timeZone: meeting.goodEnoughTimeZoneId })}
          </CardRow>
        ))}
        <CardRow label="Organizer" valueIfBlank="Not set">
          {meeting.organizer?.name}
        </CardRow>
        {meeting.summary && (
          <CardRow label="Summary" format="stacked">
            <Markdown text={meeting.summary} />
          </CardRow>
        )}
      </Card>

      <div className="lg:order-last">
        <MeetingAttendees {...parts} />
      </div>

      <div className="flex flex-col gap-4">
        <MeetingPlans {...parts} />
        <MeetingTranscript meeting={meeting} />
        {host.type !== 'trucker' && <MeetingActionItems meeting={meeting} />}
        <CommentThread on={meeting} />
        <FileAttachments of={meeting} />
      </div>
    </div>
  );
});
