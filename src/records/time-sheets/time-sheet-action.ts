import { belongsTo, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** Changes a time sheet's status when it is saved. There is a subtype for each change: see `changeTimeSheetStatus`. */
export class TimeSheetAction extends record(
  'time-sheet-action',
  {
    comment: string,
    timeSheet: belongsTo('time-sheet'),
  },
  { abstract: true },
) {}

export class TimeSheetSubmission extends record('time-sheet-submission', {}, { extends: TimeSheetAction }) {}

export class TimeSheetUnsubmission extends record(
  'time-sheet-unsubmission',
  {},
  { extends: TimeSheetAction },
) {}

export class TimeSheetRejection extends record('time-sheet-rejection', {}, { extends: TimeSheetAction }) {}

export class TimeSheetApproval extends record('time-sheet-approval', {}, { extends: TimeSheetAction }) {}

export class TimeSheetUnapproval extends record('time-sheet-unapproval', {}, { extends: TimeSheetAction }) {}

export const TIME_SHEET_ACTION_TYPES = {
  submit: 'time-sheet-submission',
  unsubmit: 'time-sheet-unsubmission',
  reject: 'time-sheet-rejection',
  approve: 'time-sheet-approval',
  unapprove: 'time-sheet-unapproval',
} as const;

export type TimeSheetActionName = keyof typeof TIME_SHEET_ACTION_TYPES;
