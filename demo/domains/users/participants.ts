import { resource } from '@demo/engine/resource';

// The filters behind a user's calendar.

export const meetingParticipants = resource('meetings', {
  filters: { attendee: 'meeting-attendees.user' },
});

export const actionItemParticipants = resource('action-items', {
  filters: { 'team-member': 'action-item-team-members.user' },
});
