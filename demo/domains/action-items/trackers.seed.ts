import { DEMO_USERS } from '@demo/demo-users';
import { seed } from '@demo/engine/seed';
import { actionItemsSeed } from './action-items.seed';
import { rank } from './trackers';

const STATUSES = [
  'in_development',
  'ready_for_work',
  'blocked',
  'in_verification',
  'charter_ready_for_review',
];

export const trackersSeed = seed('action-item-trackers', [actionItemsSeed], ({ db, calendar }) => {
  const items = db.all('action-items').filter((item) => !item.get('completed-on') && !item.get('deleted-at'));
  const admin = DEMO_USERS.admin.id;

  for (const [index, status] of STATUSES.entries()) {
    rank(db.add('action-item-trackers', { 'action-item': items[index], status, 'dev-assignee': admin }));
  }

  db.add('action-item-tracker-update-requests', {
    'action-item-tracker': 1,
    'request-note': 'Will this be ready before the night work starts?',
    'due-on': calendar.day(3),
    'requested-by': DEMO_USERS.planner.id,
    'requested-from': admin,
  });
});
