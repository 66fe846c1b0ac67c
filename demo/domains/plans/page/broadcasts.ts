import type { Row } from '@demo/database/row';
import { resource } from '@demo/engine/resource';
import { groupToMap } from '@lib/lists/group-by';
import { uniq } from '@lib/lists/uniq';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';

const REASONS = {
  planner: 'planner',
  project_manager: 'project-manager',
  foreman: 'zombie-job.foreman',
  subscriber: 'job-production-plan-subscriptions.user',
  driver: 'job-schedule-shifts.accepted-broker-tender-job-schedule-shift.seller-operations-contact',
};

export const planBroadcasts = resource('job-production-plans', {
  meta: { default_job_production_plan_broadcast_message_recipients: recipientsOf },
  dependents: ['job-production-plan-broadcast-messages'],

  onUpdate(plan, { user }, previous) {
    const isOnHold = plan.flag('is-on-hold');
    if (!('is-on-hold' in previous) || isOnHold === Boolean(previous['is-on-hold'])) return;

    const message = isOnHold
      ? `This job is on hold. ${plan.text('on-hold-comment')}`
      : 'This job is no longer on hold.';
    broadcast(plan, message.trim(), { 'created-by': user });
  },
});

export const broadcastMessages = resource('job-production-plan-broadcast-messages', {
  required: ['job-production-plan', 'message'],
});

export function broadcast(plan: Row, message: string, values: object): void {
  plan.db.add('job-production-plan-broadcast-messages', {
    'job-production-plan': plan,
    'user-ids': recipientsOf(plan).map((recipient) => recipient.user_id),
    message,
    ...values,
  });
}

function recipientsOf(plan: Row): BroadcastRecipient[] {
  const roles = Object.entries(REASONS).flatMap(([reason, path]) =>
    plan.many(path).map((user) => ({ user, reason })),
  );

  return [...groupToMap(roles, ({ user }) => user)].map(([user, ofUser]) => ({
    user_id: Number(user.id),
    user_name: user.text('name'),
    reasons: uniq(ofUser.map(({ reason }) => reason)),
  }));
}
