import { tracked } from '@core/reactive/tracked';
import { boolean } from '@core/store/fields';
import type { RecordOf } from '@core/store/record-types';
import { lightCopies, lightCopy } from '@data/records/record';

export class SummaryCustomer extends lightCopy(
  'job-production-plan.show.summary',
  'customer',
  ['companyName', 'primaryColor', 'isOnlyForEquipmentMovement', 'broker', 'brokerCustomerVendor'],
  { setsShiftMaterialTransactionExpectations: boolean({ readOnly: true }) },
) {}

export class SummaryUser extends lightCopy('job-production-plan.show.summary', 'user', [
  'name',
  'mobileNumber',
  'mobileNumberFormatted',
]) {
  /** The driver's last known position. A screen that loads it sets it here. */
  @tracked accessor driverLocationEstimate: RecordOf<'user-location-estimate'> | undefined;
}

export class SummaryMeeting extends lightCopy('job-production-plan.show.summary', 'meeting', ['endAt']) {
  get isComplete(): boolean {
    return !!this.endAt;
  }
}

// The next records have no fields, because a summary only needs to know that they exist.

export class SummaryCrewRequirement extends lightCopy(
  'job-production-plan.show.summary',
  'crew-requirement',
) {}

export class SummaryLaborRequirement extends lightCopy(
  'job-production-plan.show.summary',
  'labor-requirement',
  [],
  {},
  { extends: SummaryCrewRequirement },
) {}

export class SummaryEquipmentRequirement extends lightCopy(
  'job-production-plan.show.summary',
  'equipment-requirement',
  [],
  {},
  { extends: SummaryCrewRequirement },
) {}

export class SummaryEquipmentMovementTrip extends lightCopy(
  'job-production-plan.show.summary',
  'equipment-movement-trip',
) {}

export class SummaryJob extends lightCopy('job-production-plan.show.summary', 'job') {}

export class SummaryLineupPlan extends lightCopy(
  'job-production-plan.show.summary',
  'lineup-job-production-plan',
) {}

export const PlainCopies = lightCopies('job-production-plan.show.summary', {
  broker: ['primaryColor'],
  'business-unit': ['companyName'],
  developer: ['name'],
  project: ['name', 'number', 'broker', 'projectManager', 'developer'],
  'cost-code': ['code', 'description'],
});
