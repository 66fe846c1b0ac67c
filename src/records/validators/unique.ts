import { Masking } from '@data/masking/masking';
import type { Maybe } from '@lib/values/presence';
import { OF_ANY_STATUS } from '../plans/status/plan-statuses';
import { type Candidate, TYPING_PAUSE, uniqueness } from './uniqueness';

/** A record with these text attributes or relation ids. */
type With<Key extends string> = Candidate & Record<Key, Maybe<string>>;

const MUST_BE_UNIQUE = 'This field must be unique';

/**
 * The rules that ask the server whether another record has the same value. Use them like this: `name: [validates.presence(),
 * unique.jobSiteName(this)]`.
 */
export const unique = {
  /** For certification types and contractors. */
  nameInBranch: (record: With<'name' | 'brokerId'>) =>
    uniqueness(record, { filter: { broker: record.brokerId, name: record.name }, message: MUST_BE_UNIQUE }),

  costCodeCode: (costCode: With<'code' | 'customerId'>) =>
    uniqueness(costCode, {
      filter: { customer: costCode.customerId, code: costCode.code },
      debounce: TYPING_PAUSE,
      message: MUST_BE_UNIQUE,
    }),

  costCodeDescription: (costCode: With<'description' | 'customerId'>) =>
    uniqueness(costCode, {
      filter: { customer: costCode.customerId, description: costCode.description },
      debounce: TYPING_PAUSE,
      message: 'must be unique',
    }),

  equipmentNumber: (equipment: With<'number' | 'truckerId'>) =>
    uniqueness(equipment, {
      filter: { trucker: equipment.truckerId, inService: true, number: equipment.number },
      collides: (other) => other.number === equipment.number,
      message: 'equipment with this number already exists for this trucker',
    }),

  membershipUser: (membership: With<'organizationId' | 'userId'>) =>
    uniqueness(membership, {
      filter: { organization: membership.organizationId, user: membership.userId },
      query: { page: undefined },
      message: 'This user already has a membership with this organization.',
    }),

  /** Use this only for templates. */
  planTemplateName: (plan: With<'templateName' | 'customerId'>) =>
    uniqueness(plan, {
      filter: { customer: plan.customerId, 'template-name': plan.templateName, ...OF_ANY_STATUS },
      message: 'Template name must be unique',
    }),

  jobSiteName: (site: With<'name' | 'customerId'>) =>
    uniqueness(site, {
      filter: { name: site.name, customer: site.customerId },
      // Compares the real names, because the names on the screen are invented while private information is hidden.
      collides: (other) => unmasked(site, other.name) === unmasked(site, site.name),
      debounce: TYPING_PAUSE,
      message: 'must be unique per customer',
    }),

  materialTypeName: (type: With<'name' | 'materialSupplierId' | 'computedFullyQualifiedName'>) =>
    uniqueness(type, {
      filter: type.materialSupplierId
        ? {
            'fully-qualified-name': type.computedFullyQualifiedName,
            'for-material-suppliers': type.materialSupplierId,
          }
        : { name: type.name, 'has-material-supplier': false },
      message: 'This field must be unique.',
    }),

  timeCardPreApproval: (preApproval: With<'tenderJobScheduleShiftId'>) =>
    uniqueness(preApproval, {
      filter: { 'tender-job-schedule-shift': preApproval.tenderJobScheduleShiftId },
      message: 'Shift may only have one time card pre-approval',
    }),

  referralTrucker: (referral: With<'truckerId'>) =>
    uniqueness(referral, {
      filter: { trucker: referral.truckerId },
      message: 'Referral already exists for this trucker',
    }),
};

function unmasked(record: Candidate, name: Maybe<string>): Maybe<string> {
  return record.use(Masking).unMock(name);
}
