import { belongsTo, dateTime, hasMany, list, string } from '@core/store/fields';
import { integerIds } from '@data/records/integer-ids';
import { record } from '@data/records/record';
import { splitCommaList } from '@lib/lists/membership';
import type { Numeric } from '@lib/numbers/parse-number';
import { ClashingJobProductionPlanList } from '../plans/readouts/clashing-job-production-plan-list';

/** A ticket in the records of a material site, with our ticket and shift that the server has found for it. */
export interface RawTicketRow {
  readonly ticket_number: string | null;
  readonly truck_name: string | null;
  readonly trip_origin_name: string | null;
  readonly material_name: string | null;
  readonly tonnage: Numeric | null;
  /** "F" means that the ticket is valid. */
  readonly isVoided: string | null;
  readonly raw_job_number: string | null;
  readonly material_transaction_description: {
    readonly id?: Numeric | null;
    readonly tender_job_schedule_shift_id?: Numeric | null;
  };
  readonly jobProductionPlanId: Numeric | null;
  readonly matchedShiftId: Numeric | null;
}

interface ShiftDescription {
  readonly shift_id: Numeric;
  readonly driver_name: string | null;
}

/**
 * Saving one asks the server to compare the tickets of the material sites with the shifts of a plan. It finds the tickets by
 * their job numbers.
 */
export class TicketChecksum extends record(
  'tender-job-schedule-shifts-material-transactions-checksum',
  {
    rawJobNumber: string,
    materialSiteIds: integerIds,
    transactionAtMin: dateTime,
    transactionAtMax: dateTime,
    rawMaterialTransactions: list<RawTicketRow>({ readOnly: true }),
    tenderJobScheduleShiftsDescriptions: list<ShiftDescription>({ readOnly: true }),

    jobProductionPlan: belongsTo('job-production-plan'),
    /** The server expects the plan's id as an attribute, in addition to the relationship. */
    planId: string({ key: 'job-production-plan-id' }),
    /** Other plans with the same job numbers. */
    clashingJobProductionPlans: hasMany('job-production-plan', { readOnly: true }),
  },
  { isInquiry: true },
) {
  get clashes() {
    return new ClashingJobProductionPlanList(
      [this.jobProductionPlan, ...this.clashingJobProductionPlans].flatMap((plan) =>
        plan ? { plan, rawJobNumbers: splitCommaList(plan.rawJobNumber) } : [],
      ),
    );
  }
}
