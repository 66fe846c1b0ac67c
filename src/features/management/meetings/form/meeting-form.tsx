import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import type { Flow } from '@core/tasks/run';
import { useViewState } from '@core/views/use-view-state';
import type { Zone } from '@lib/dates/zone';
import { countOf } from '@lib/text/pluralize';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Card, CardBody } from '@ui/cards/card';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { MultiDayCalendar } from '@ui/dates/multi-day-calendar';
import { Form } from '@ui/forms/form';
import { FormSection } from '@ui/forms/form-section';
import { SubmitButton } from '@ui/forms/submit-button';
import { useForm } from '@ui/forms/use-form';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { List } from '@ui/lists/list';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { AttendeePicker } from '../attendees/attendee-picker';
import { AttendeeRow } from '../attendees/attendee-row';
import { MeetingDraft, type MeetingDraftProps } from './meeting-draft';

interface Props extends MeetingDraftProps {
  /** True for a plan's safety meeting. It is held only once, and the server writes its description. */
  isSafetyMeeting?: boolean;
  afterSave: (meeting: RecordOf<'meeting'>) => Flow | void;
  onCancel: () => void;
}

export const MeetingForm = observer(function MeetingForm({
  isSafetyMeeting,
  afterSave,
  onCancel,
  ...props
}: Props) {
  const navHierarchy = useService(NavHierarchy);
  const draft = useViewState(MeetingDraft, props);
  const form = useForm({
    model: draft,
    submit: (_, action) => draft.saveMeetings(action === 'duplicate'),
    afterSubmit: (_, meeting) => meeting && afterSave(meeting),
  });

  const { zone, attendees, selectedDays } = draft;
  // A plan may be in a zone that neither the customer nor the branch has. It stays in the list when the user tries another.
  const [firstZone] = useState(zone);

  return (
    <Form
      form={form}
      onCancel={onCancel}
      secondaryActions={
        props.meeting && (
          <SubmitButton form={form} action="duplicate" variant="secondary" submitLabel="Save as Duplicate" />
        )
      }
    >
      <FormSection title="Meeting">
        <TextInput {...form.field('subject')} />
        <TextArea
          {...form.field('description')}
          hint={isSafetyMeeting && 'Leave it empty to have it written from the plan.'}
        />
      </FormSection>

      <FormSection title="When">
        <DateTimeInput
          {...form.field('startAt', { label: 'Start' })}
          onChange={draft.setStartAt}
          timeZoneId={zone}
          // The form proposes the next hour. In the evening, that says nothing about a meeting tomorrow: "7" is then 7 AM.
          isProposedForDay={!isSafetyMeeting && !!props.initial}
          isClearable
        />
        <DateTimeInput
          {...form.field('endAt', { label: 'End' })}
          timeZoneId={zone}
          // Once there is an end, a typed time stays on its day. Otherwise, a time before the start would mean the next day.
          startAt={draft.endAt ? null : draft.startAt}
          isClearable
        />
        <Select<Zone>
          {...form.field('explicitTimeZoneId', { label: 'Time Zone' })}
          onChange={draft.setTimeZone}
          options={navHierarchy
            .timeZoneOptions(navHierarchy.trucker?.defaultTimeZoneId, firstZone, zone)
            .map((value) => ({ value, label: value.replaceAll('_', ' ') }))}
        />
        {!isSafetyMeeting && draft.startAt && (
          <div className="space-y-2">
            <p className="text-sm text-ink-muted">{daysHint(draft)}</p>
            <MultiDayCalendar
              label="Days"
              value={selectedDays}
              onChange={(days) => (draft.selectedDays = days)}
            />
          </div>
        )}
      </FormSection>

      <Card title="Attendees" subtitle="Tick who is present" shouldAnimate={false}>
        {attendees.length > 0 && (
          <List aria-label="Attendees" size="sm">
            {attendees.map(({ userId, name, attendance }) => (
              <AttendeeRow
                key={userId}
                {...{ name, attendance }}
                isOrganizer={userId === draft.organizerId}
                onChange={(values) => draft.changeAttendee(userId, values)}
                onMakeOrganizer={() => (draft.organizerId = userId)}
                onRemove={() => draft.removeAttendee(userId)}
              />
            ))}
          </List>
        )}
        <CardBody>
          <AttendeePicker
            host={props.host}
            existingUserIds={attendees.map(({ userId }) => userId)}
            onPick={draft.addAttendeeTask.start}
          />
        </CardBody>
      </Card>
    </Form>
  );
});

function daysHint({ isNew, selectedDays }: MeetingDraft): string {
  if (selectedDays.length === 0)
    return `To hold ${isNew ? 'it' : 'duplicates'} at these times on several days, choose each of them.`;

  const chosen = `${countOf(selectedDays.length, 'day')} chosen`;

  return isNew || selectedDays.length === 1
    ? `${chosen}, in place of the start’s own.`
    : `${chosen}. “Save as Duplicate” holds a meeting on each of them. “Update” moves this one to the last.`;
}
