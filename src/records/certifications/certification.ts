import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, string } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { CertificationMetadata } from './certification-metadata';

const STATUSES_OF_APPLICANTS = ['editing', 'submitted'];

/** An organization, in practice a trucker, holds a certification of a type. */
export class Certification extends record(
  'certification',
  {
    status: string({ default: 'editing' }),
    effectiveAt: dateTime,
    expiresAt: dateTime,
    /** The screen says so; only such a user may choose every status. */
    isSessionUserManagerOfBranch: boolean({ clientOnly: true, default: false }),
    certificationType: belongsTo('certification-type', { inverse: 'certifications' }),
    certifies: belongsTo('certifies', { polymorphic: true }),
  },
  { is: ['attachable'] },
) {
  /** The branch's, by which its pages cut the days. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get approved(): boolean {
    return this.status === 'approved';
  }

  get notApproved(): boolean {
    return !this.approved;
  }

  /** Empty until the server has listed them. */
  get statuses(): string[] {
    return this.use(CertificationMetadata).statuses;
  }

  get newStatuses(): string[] {
    const { statuses } = this;
    return statuses.length === 0 || this.isSessionUserManagerOfBranch ? statuses : STATUSES_OF_APPLICANTS;
  }

  /** Whether the session user may still edit it. */
  get isStatusIncludedInNewStatuses(): boolean {
    return this.newStatuses.includes(this.status ?? '');
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      certificationType: validates.presence(),
      certifies: validates.presence(),
      status: [validates.presence(), validates.async({}, () => checkStatus(this))],
      expiresAt:
        this.certificationType?.requiresExpiration !== false &&
        validates.presence({
          description: 'Expires at',
          message: '{description} is required for this type of certification.',
        }),
    }));
  }
}

function* checkStatus(certification: Certification): Flow<true | string> {
  yield* certification.use(CertificationMetadata).load();
  return certification.statuses.includes(certification.status ?? '') || 'This field is invalid';
}
