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

/** A certification of one type that an organization holds, usually a trucker. */
export class Certification extends record(
  'certification',
  {
    status: string({ default: 'editing' }),
    effectiveAt: dateTime,
    expiresAt: dateTime,
    /** Each screen sets this. Only managers of the branch may choose every status. */
    isSessionUserManagerOfBranch: boolean({ clientOnly: true, default: false }),
    certificationType: belongsTo('certification-type', { inverse: 'certifications' }),
    certifies: belongsTo('certifies', { polymorphic: true }),
  },
  { is: ['attachable'] },
) {
  /** The branch's zone, because certifications are listed on the branch's pages. */
  get timeZoneId(): Zone {
    return this.use(NavHierarchy).branchTimeZoneId;
  }

  get approved(): boolean {
    return this.status === 'approved';
  }

  get notApproved(): boolean {
    return !this.approved;
  }

  /** Empty until the server has listed the statuses. */
  get statuses(): string[] {
    return this.use(CertificationMetadata).statuses;
  }

  get newStatuses(): string[] {
    const { statuses } = this;
    return statuses.length === 0 || this.isSessionUserManagerOfBranch ? statuses : STATUSES_OF_APPLICANTS;
  }

  /** Whether the signed-in user may edit a certification with this status. */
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
