import { sortBy } from '@lib/lists/sort-by';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { List } from '@ui/lists/list';
import { observer } from 'mobx-react-lite';
import { nameOfAttendee } from '../attendees/attendance';
import { AttendeePicker } from '../attendees/attendee-picker';
import { AttendeeRow } from '../attendees/attendee-row';
import type { MeetingPartProps } from './meeting-part-props';

export const MeetingAttendees = observer(function MeetingAttendees({
  meeting,
  host,
  changes,
}: MeetingPartProps) {
  const attendees = sortBy(
    [...meeting.attendeesByUserId.values()].filter(({ isNew }) => !isNew),
    nameOfAttendee,
  );
  const presentCount = attendees.filter(({ isPresent }) => isPresent).length;

  return (
    <Card
      title="Attendees"
      subtitle={`${presentCount} of ${attendees.length} present`}
      actions={
        meeting.currentUserCanUpdate &&
        presentCount < attendees.length && (
          <Btn
            size="sm"
            isPending={changes.markAllPresentTask.isRunning}
            onClick={() => changes.markAllPresentTask.start()}
          >
            Mark All Present
          </Btn>
        )
      }
    >
      {attendees.length > 0 && (
        <List aria-label="Attendees" size="sm">
          {attendees.map((attendee) => (
            <AttendeeRow
              key={attendee.id}
              name={nameOfAttendee(attendee)}
              attendance={attendee}
              isOrganizer={attendee.userId === meeting.organizerId}
              isReadOnly={!meeting.currentUserCanUpdate || attendee.currentUserCanUpdate === false}
              onChange={(values) => changes.changeAttendeeTask.start(attendee, values)}
              onMakeOrganizer={() => changes.setOrganizerTask.start(attendee.userId)}
              onRemove={() => changes.removeAttendeeTask.start(attendee)}
            />
          ))}
        </List>
      )}
      {meeting.currentUserCanUpdate && (
        <CardBody>
          <AttendeePicker
            host={host}
            existingUserIds={meeting.attendeeUserIds}
            onPick={(id) => changes.addAttendeesTask.start([id])}
          />
        </CardBody>
      )}
    </Card>
  );
});
