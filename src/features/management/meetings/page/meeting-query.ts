import type { Query } from '@data/server/query';

export const MEETING_QUERY = {
  include: [
    'organization',
    'organizer',
    'comments',
    'comments.created-by',
    'comments.file-attachments',
    'comments.file-attachments.created-by',
    'file-attachments',
    'file-attachments.created-by',
    'meeting-attendees',
    'meeting-attendees.created-by',
    'meeting-attendees.user',
    'meeting-attendees.meeting',
    'safety-meeting-job-production-plans',
    'safety-meeting-job-production-plans.planner',
    'safety-meeting-job-production-plans.broker',
    'safety-meeting-job-production-plans.customer',
    'action-items',
  ],
} satisfies Query;
