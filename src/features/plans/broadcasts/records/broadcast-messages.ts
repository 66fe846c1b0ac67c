import { meta, string } from '@core/store/fields';
import { view } from '@data/records/record';
import { sumBy } from '@lib/numbers/statistics';
import type { BroadcastRecipient } from '@records/plans/messages/broadcast-recipient';
import type { PlanMeta } from '@records/plans/plan-meta';

const PANEL = 'job-production-plan.show.broadcast-messages';

export class BroadcastPlan extends view(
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

export class BroadcastPlanMessage extends view(PANEL, 'job-production-plan-broadcast-message', [
  'userIds',
  'message',
  'isHidden',
  'createdAt',
  'createdBy',
  'jobProductionPlan',
]) {}

export class BroadcastSegment extends view(PANEL, 'job-production-plan-segment', [
  'sequenceIndex',
  'plannedMinutes',
]) {
  get plannedHours(): number {
    return (this.plannedMinutes ?? 0) / 60;
  }
}

export class BroadcastSubscription extends view(PANEL, 'job-production-plan-subscription', ['user'], {
  calculatedContactMethod: string,
}) {}

export class BroadcastShift extends view(PANEL, 'tender-job-schedule-shift', [
  'startAt',
  'cancelledAt',
  'tender',
  'acceptedTrucker',
  'sellerOperationsContact',
  'timeCards',
  'serviceEvents',
]) {
  get driverId() {
    return this.sellerOperationsContactId;
  }

  get hasDriverAssigned(): boolean {
    return Boolean(this.driverId);
  }

  get isCheckedIn(): boolean {
    return this.serviceEvents.some(({ kind }) => kind === 'ready_to_work');
  }

  get hasTimeCards(): boolean {
    return this.timeCards.length > 0;
  }
}

export class BroadcastTender extends view(PANEL, 'tender', ['status']) {}

export class BroadcastBrokerTender extends view(
  PANEL,
  'broker-tender',
  [],
  {},
  { extends: BroadcastTender },
) {}

export class BroadcastCustomerTender extends view(
  PANEL,
  'customer-tender',
  [],
  {},
  { extends: BroadcastTender },
) {}

export class BroadcastServiceEvent extends view(PANEL, 'service-event', ['kind']) {}

export class BroadcastTimeCard extends view(PANEL, 'time-card', ['status']) {}

export class BroadcastTrucker extends view(PANEL, 'trucker', ['companyName']) {}

export class BroadcastUser extends view(PANEL, 'user', ['name'], {
  meta: meta<{ is_transmitting_location: boolean }>(),
}) {
  get isTransmittingLocation(): boolean {
    return this.meta.is_transmitting_location ?? false;
  }
}
