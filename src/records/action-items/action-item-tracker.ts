import { belongsTo, boolean, dateTime, hasMany, json, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

export const TRACKER_STATUS_OPTIONS = [
  'charter_in_discussion_com',
  'charter_ready_for_review',
  'charter_in_discussion_dev',
  'ready_for_work',
  'in_development',
  'in_rework',
  'dev_done',
  'in_verification',
  'complete',
  'on_hold',
  'blocked',
] as const;

export type TrackerStatus = (typeof TRACKER_STATUS_OPTIONS)[number];

/** Follows the development of an action item. */
export class ActionItemTracker extends record('action-item-tracker', {
  status: string<TrackerStatus>({ default: 'charter_in_discussion_com' }),
  /** The most urgent tracker has the lowest number. */
  priority: number,
  /** Save this to move the tracker to another place in the ranked list. */
  priorityPosition: json<number | 'up' | 'down'>({ sent: 'whenSet' }),
  priorityIndex: number({ readOnly: true }),
  devEffortMinutes: number,
  hasDueDateAgreement: boolean({ default: false }),
  createdAt: dateTime({ readOnly: true }),
  updatedAt: dateTime({ readOnly: true }),
  actionItem: belongsTo('action-item'),
  devAssignee: belongsTo('user'),
  customerSuccessAssignee: belongsTo('user'),
  updateRequests: hasMany('action-item-tracker-update-request', { inverse: 'actionItemTracker' }),
}) {}
