import { boolean } from '@core/store/fields';
import { lightCopy } from '@data/records/record';

export class SummaryBroker extends lightCopy('job-production-plan.show.summary', 'broker', [
  'primaryColor',
]) {}

export class SummaryCustomer extends lightCopy(
  'job-production-plan.show.summary',
  'customer',
  ['companyName', 'primaryColor', 'isOnlyForEquipmentMovement', 'broker', 'brokerCustomerVendor'],
  { setsShiftMaterialTransactionExpectations: boolean({ readOnly: true }) },
) {}

export class SummaryBusinessUnit extends lightCopy('job-production-plan.show.summary', 'business-unit', [
  'companyName',
]) {}

export class SummaryDeveloper extends lightCopy('job-production-plan.show.summary', 'developer', ['name']) {}

export class SummaryProject extends lightCopy('job-production-plan.show.summary', 'project', [
  'name',
  'number',
  'broker',
  'projectManager',
  'developer',
]) {}

export class SummaryCostCode extends lightCopy('job-production-plan.show.summary', 'cost-code', [
  'code',
  'description',
]) {}

export class SummaryUser extends lightCopy('job-production-plan.show.summary', 'user', [
  'name',
  'mobileNumber',
  'mobileNumberFormatted',
]) {}

export class SummaryMeeting extends lightCopy('job-production-plan.show.summary', 'meeting', ['endAt']) {
  get isComplete(): boolean {
    return !!this.endAt;
  }
}

// Of the rest, a summary needs to know only that they exist.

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
