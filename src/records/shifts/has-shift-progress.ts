import { meta } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Maybe } from '@lib/values/presence';
import type { LineupStatuses, ShiftAssignmentSummary } from './job-schedule-shift';

/** Light copies of planned shifts, with their offers, their accepted truck and their time card. Queries must name these meta keys. */
export class HasShiftProgress extends record(
  'has-shift-progress',
  {
    meta: meta<{
      time_card_status: { status?: Maybe<string> } | null;
      accepted_shift_assignment: ShiftAssignmentSummary | null;
      lineup_statuses: LineupStatuses;
    }>(),
  },
  { abstract: true },
) {
  get timeCardStatus() {
    return this.meta.time_card_status;
  }

  /** Blank until the shift has a time card. */
  get timeCardStatusStatus(): Maybe<string> {
    return this.timeCardStatus?.status;
  }

  get acceptedShiftTruckerCompanyName() {
    return this.meta.accepted_shift_assignment?.trucker_company_name;
  }

  get acceptedShiftDriverName() {
    return this.meta.accepted_shift_assignment?.driver_name;
  }

  get acceptedShiftTrailerNumber() {
    return this.meta.accepted_shift_assignment?.trailer_number;
  }

  get acceptedShiftTractorNumber() {
    return this.meta.accepted_shift_assignment?.tractor_number;
  }

  get trailerClassificationName() {
    return this.meta.accepted_shift_assignment?.trailer_classification;
  }

  get isAccepted(): boolean {
    return !!this.meta.lineup_statuses?.is_accepted;
  }

  get isOffered(): boolean {
    return !!this.meta.lineup_statuses?.is_offered;
  }

  get isOrdered(): boolean {
    return !!this.meta.lineup_statuses?.is_ordered;
  }

  get isRejected(): boolean {
    return !!this.meta.lineup_statuses?.is_rejected;
  }

  get isCustomerTenderJobScheduleShiftCancelled(): boolean {
    return !!this.meta.lineup_statuses?.is_customer_tender_job_schedule_shift_cancelled;
  }
}
