import { belongsTo, boolean, dateTime, hasMany, meta, number, string } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { record } from '@data/records/record';
import { sortByDate } from '@lib/dates/compare-dates';
import type { Zone } from '@lib/dates/zone';
import { isEditableStatus, type TimeCardStatus } from '../time-cards/time-card-statuses';
import { workedMinutes } from './worked-minutes';

interface TimeSheetMeta {
  current_user_can_submit: boolean;
  current_user_can_reject: boolean;
  current_user_can_approve: boolean;
  current_user_can_unapprove: boolean;
  external_employee_id: string | null;
  has_processed_exports: boolean;
}

/** The hours of a driver, a laborer, a machine or a whole plan, in several lines. */
export class TimeSheet extends record(
  'time-sheet',
  {
    status: string<TimeCardStatus>({ default: 'editing', readOnly: true }),
    startAt: dateTime,
    endAt: dateTime,
    breakMinutes: number({ default: 0 }),
    notes: string,
    timeZoneId: string<Zone>({ readOnly: true }),
    /** A fraction of 1. */
    productivePct: number({ readOnly: true }),
    hasSlack: boolean({ readOnly: true }),

    subject: belongsTo('time-sheet-able', { polymorphic: true }),
    approver: belongsTo('user', { readOnly: true }),
    timeSheetLineItems: hasMany('time-sheet-line-item', { inverse: 'timeSheet', readOnly: true }),
    timeSheetStatusChanges: hasMany('time-sheet-status-change', { inverse: 'timeSheet', readOnly: true }),
    timeSheetCostCodeAllocation: belongsTo('time-sheet-cost-code-allocation', { readOnly: true }),
    timeSheetNoShows: hasMany('time-sheet-no-show', { inverse: 'timeSheet', readOnly: true }),

    meta: meta<TimeSheetMeta>(),
  },
  { is: ['attachable'] },
) {
  get isEditable(): boolean {
    return isEditableStatus(this.status);
  }

  get durationMinutes(): number {
    return workedMinutes(this);
  }

  get productiveMinutes(): number {
    return this.durationMinutes * (this.productivePct ?? 0);
  }

  /** The driver, laborer or machine whose hours these are. */
  get subjectResource(): RecordOf<'user'> | RecordOf<'crew-requirement'>['resource'] {
    const { subject } = this;
    if (subject?.isA('trucker-shift-set')) return subject.driver;

    return subject?.isA('crew-requirement') ? subject.resource : null;
  }

  get subjectName(): string {
    const resource = this.subjectResource;

    if (this.subject?.isA('job-production-plan')) return this.subject.jobName ?? '';

    return (resource && ('nickname' in resource ? resource.nickname : resource.name)) ?? '';
  }

  get latestStatusChange(): RecordOf<'time-sheet-status-change'> | undefined {
    return sortByDate(this.timeSheetStatusChanges, 'changedAt').at(-1);
  }
}
