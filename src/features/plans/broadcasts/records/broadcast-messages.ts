import { meta, string } from '@core/store/fields';
import { lightCopies, lightCopy } from '@data/records/record';
import { isCheckedIn } from '@lib/hauling/work-done';
import { sumBy } from '@lib/numbers/statistics';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import type { PlanMeta } from '@records/plans/plan-meta';

const PANEL = 'job-production-plan.show.broadcast-messages';

export class BroadcastPlan extends lightCopy(
  PANEL,
  'job-production-plan',
  [
    'jobName',
    'timeZoneId',
    'startTime',
    'startOn',
    'goalHours',
    'tenderJobScheduleShifts',
    'jobProductionPlanSubscriptions',
    'jobProductionPlanSegments',
    'jobProductionPlanBroadcastMessages',
  ],
  { meta: meta<PlanMeta>() },
) {
  get defaultRecipients(): readonly BroadcastRecipient[] {
    return this.meta.default_job_production_plan_broadcast_message_recipients ?? [];
  }

  get shiftsWithDrivers(): BroadcastShift[] {
    return this.tenderJobScheduleShifts.filter((shift) => shift.hasDriverAssigned && !shift.cancelledAt);
  }

  get plannedHours(): number {
    return sumBy(this.jobProductionPlanSegments, 'plannedHours') || (this.goalHours ?? 0);
  }
}

export class BroadcastSegment extends lightCopy(PANEL, 'job-production-plan-segment', [
  'sequenceIndex',
  'plannedMinutes',
]) {
  get plannedHours(): number {
    return (this.plannedMinutes ?? 0) / 60;
  }
}

export class BroadcastSubscription extends lightCopy(PANEL, 'job-production-plan-subscription', ['user'], {
  calculatedContactMethod: string,
}) {}

export class BroadcastShift extends lightCopy(PANEL, 'tender-job-schedule-shift', [
  'startAt',
  'cancelledAt',
  'tender',
  'acceptedTrucker',
  'sellerOperationsContact',
  'timeCards',
  'serviceEvents',
]) {
  get hasDriverAssigned(): boolean {
    return Boolean(this.driverId);
  }

  /** Whether the driver has reported at the start site. A start that the foreman has entered does not count. */
  get isCheckedIn(): boolean {
    return this.serviceEvents.some(({ kind }) => kind === 'ready_to_work');
  }

  get hasTimeCards(): boolean {
    return this.timeCards.length > 0;
  }

  /** Whether the driver works now. Here, a start that the foreman has entered counts, too. */
  get isWorking(): boolean {
    return isCheckedIn(this) && !this.hasTimeCards;
  }
}

export class BroadcastTender extends lightCopy(PANEL, 'tender', ['status']) {}

export class BroadcastBrokerTender extends lightCopy(
  PANEL,
  'broker-tender',
  [],
  {},
  { extends: BroadcastTender },
) {}

export class BroadcastCustomerTender extends lightCopy(
  PANEL,
  'customer-tender',
  [],
  {},
  { extends: BroadcastTender },
) {}

export class BroadcastUser extends lightCopy(PANEL, 'user', ['name'], {}, { is: ['has-driver-facts'] }) {}

export const PlainCopies = lightCopies(PANEL, {
  'job-production-plan-broadcast-message': [
    'userIds',
    'message',
    'isHidden',
    'createdAt',
    'createdBy',
    'jobProductionPlan',
  ],
  'service-event': ['kind'],
  'time-card': ['status'],
  trucker: ['companyName'],
});
