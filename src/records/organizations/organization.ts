import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';
import type { Zone } from '@lib/dates/zone';
import { OrganizationLogo } from './organization-logo';

/** A user who can be chosen as a team member. The role is the kind of their membership, or "admin". */
export type TeamMemberOption = readonly [userId: string | number, name: string, role: string];

/** A branch, customer, trucker, developer or material supplier. An application to become one counts, too. */
export class Organization extends record(
  'organization',
  {
    companyName: string,
    defaultTimeZoneId: string<Zone>(),
    skipReasonableDefaultOperationsContactValidation: boolean({ sent: 'whileOn' }),
    defaultOperationsContact: belongsTo('user'),
    defaultFinancialContact: belongsTo('user'),
    userCredentialClassifications: hasMany('user-credential-classification', { inverse: 'organization' }),
    meetings: hasMany('meeting'),
    meta: meta<{ logo_svg: string | null; team_member_options: readonly TeamMemberOption[] }>(),
  },
  { abstract: true },
) {
  /** Undefined unless the request named the meta key `team_member_options`. */
  get teamMemberOptions(): readonly TeamMemberOption[] | undefined {
    return this.meta.team_member_options;
  }

  get logoSvg(): string | undefined {
    return this.logo.svg;
  }

  @lazy get logo(): OrganizationLogo {
    return new OrganizationLogo(this);
  }
}
