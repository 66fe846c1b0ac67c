import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';

const WRITING_MS = 3000;

export const AGENDA = `Before work starts:

- Walk the traffic control, and agree on the truck route.
- Name a spotter for backing trucks.
- Check water, shade and the first aid kit.`;

export const meetings = resource('meetings', {
  required: ['subject', 'organization'],
  computed: { 'current-user-can-update': () => true },
  dependents: ['meeting-attendees'],
  onCreate: settleZone,
  onUpdate: settleZone,
});

function settleZone(meeting: Row): void {
  const zone = meeting.text('explicit-time-zone-id');
  if (zone) meeting.set({ 'time-zone-id': zone });
}

export const meetingAttendees = resource('meeting-attendees', {
  required: ['meeting', 'user'],
  computed: {
    'user-name': (attendee) => attendee.one('user')?.text('name'),
    'is-meeting-organizer': (attendee) => attendee.one('user') === attendee.one('meeting.organizer'),
    'current-user-can-update': () => true,
  },
});

export const safetyMeetingsOfPlans = resource('job-production-plans', {
  onUpdate(plan, { db, later }, previous) {
    const id = 'safety-meeting' in previous && plan.one('safety-meeting')?.id;
    if (!id) return;

    later(WRITING_MS, () => {
      const meeting = db.find('meetings', id);
      if (meeting && !meeting.text('description')) meeting.set({ description: AGENDA });
    });
  },
});
