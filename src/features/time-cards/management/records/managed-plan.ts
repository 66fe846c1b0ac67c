import { cached } from '@core/reactive/cached';
import { belongsTo, hasMany, meta } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';
import { type Day, dayOf } from '@lib/dates/day';
import { addHours } from '@lib/dates/instant';
import { type Zone } from '@lib/dates/zone';
import { uniq } from '@lib/lists/uniq';
import { type Numeric, toNumber } from '@lib/numbers/parse-number';
import { daysOfWork } from '@records/plans/plan-start';
import { zoneOf } from '@records/zones/zone-of';

const FOLDER = 'job-production-plan.time-card-management';

interface ManagedPlanMeta {
  span_hours: Numeric | null;
  current_user_has_stake: boolean;
}

export class ManagedPlan extends lightCopy(
  FOLDER,
  'job-production-plan',
  // oxfmt-ignore
  [
    'jobName', 'jobNumber', 'status', 'startOn', 'startTime', 'startAt', 'timeZoneId', 'isPrevailingWage', 'materialTypeUltimateParentQualifiedNames',
    'broker', 'customer', 'planner', 'businessUnit', 'project', 'jobProductionPlanServiceTypeUnitOfMeasures',
  ],
  {
    /** The shifts that were accepted when they were loaded. Some may have been cancelled or returned since. */
    acceptedBrokerTenderJobScheduleShifts: hasMany('tender-job-schedule-shift', {
      inverse: 'jobProductionPlan',
      clientOnly: true,
      sync: true,
    }),
    meta: meta<ManagedPlanMeta>(),
  },
) {
  get brokerShiftsAccepted(): RecordOf<`${typeof FOLDER}.tender-job-schedule-shift`>[] {
    return this.acceptedBrokerTenderJobScheduleShifts.filter(
      ({ cancelledAt, isNoLongerAccepted }) => !cancelledAt && !isNoLongerAccepted,
    );
  }

  get currentUserHasStake(): boolean {
    return this.meta.current_user_has_stake ?? false;
  }

  get zone(): Zone {
    return zoneOf(this);
  }

  /** The days on which the plan has work or a shift starts. */
  @cached get activeOnDates(): Day[] {
    if (!this.startOn) return [];

    const hours = toNumber(this.meta.span_hours);
    const end = this.startAt && hours ? addHours(this.startAt, hours) : null;
    const shiftDays = this.brokerShiftsAccepted.flatMap(({ startAt }) =>
      startAt ? dayOf(startAt, this.zone) : [],
    );

    return uniq([...daysOfWork(this.startOn, end, this.zone), ...shiftDays]).toSorted();
  }

  get isMultiDayPlan(): boolean {
    return this.activeOnDates.length > 1;
  }
}

export class ManagedJob extends lightCopy(FOLDER, 'job', [], {
  jobProductionPlan: belongsTo('job-production-plan', { sync: true }),
}) {}

export class ManagedCustomer extends lightCopy(
  FOLDER,
  'customer',
  [
    'companyName',
    'isExpectingCrewRequirementTimeSheets',
    'isAuditingTimeCardApprovals',
    'auditTimeCardApprovalsStartOn',
    'defaultTimeCardApprovalProcess',
    'defaultTimeZoneId',
    'broker',
    'brokerCustomerVendor',
  ],
  {},
  { ignoreFields: ['broker', 'brokerCustomerVendor'] },
) {}

export class ManagedBusinessUnit extends lightCopy(
  FOLDER,
  'business-unit',
  ['companyName', 'externalId', 'broker'],
  {},
  { ignoreFields: ['broker'] },
) {}

export const PlainCopies = lightCopies(FOLDER, {
  broker: ['companyName', 'isAuditingTimeCardApprovals', 'auditTimeCardApprovalsStartOn'],
  'job-site': ['defaultTimeCardApprovalProcess', 'addressTimeZoneId'],
  project: ['name'],
  'job-production-plan-service-type-unit-of-measure': ['serviceTypeUnitOfMeasure'],
});
