import { resource } from '@demo/engine/resource';

// The filters behind a user's calendar and assignments.

const PLAN_ROLES = [
  'planner',
  'project-manager',
  'assigned-laborers.user',
  'job-production-plan-subscriptions.user',
  'job-production-plan-time-card-approvers.user',
];

export const planParticipants = resource('job-production-plans', {
  filters: { participant: (plan, { names }) => names(PLAN_ROLES.flatMap((path) => plan.many(path))) },
});

export const meetingParticipants = resource('meetings', {
  filters: { attendee: 'meeting-attendees.user' },
});

export const actionItemParticipants = resource('action-items', {
  filters: { 'team-member': 'action-item-team-members.user' },
});

export const assignedUsers = resource('labor-requirements', {
  filters: { 'laborer-user': (requirement, { names }) => names(requirement.one('resource')?.one('user')) },
});
