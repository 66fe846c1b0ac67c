import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, dateTime, hasMany, number, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { unique } from '../validators/unique';

export const kinds = [
  { value: 'manager', label: 'manager' },
  { value: 'operations', label: 'operations' },
] as const;

export type MembershipKind = (typeof kinds)[number]['value'];

/** Says that a user belongs to an organization, and with which rights. There is a subtype for each kind of organization. */
export class Membership extends record('membership', {
  kind: string<MembershipKind>({ default: 'operations' }),
  title: string,
  isAdmin: boolean({ default: false }),
  isTimeCardAuditor: boolean({ default: false }),
  isDefaultJobProductionPlanSubscriber: boolean({ default: false }),
  isEquipmentRentalTeamMember: boolean({ default: false }),
  canCreate: boolean({ readOnly: true }),
  createdAt: dateTime({ readOnly: true }),
  externalEmployeeId: string,
  explicitSortOrder: number,
  colorHex: string,

  organization: belongsTo('organization', { polymorphic: true }),
  /** The branch of the organization. If the organization is a branch, this is the same one. */
  broker: belongsTo('broker'),
  user: belongsTo('user'),
  openDoorTeamMemberships: hasMany('open-door-team-membership'),
}) {
  get isManager(): boolean {
    return this.kind === 'manager';
  }

  get currentUserCanUpdate(): boolean {
    return this.canCreate ?? false;
  }

  /** The first word of the organization's kind, such as "trucker". For a material supplier, this is "material". */
  get typeDescription(): string {
    return this.modelName.split('-', 1).join();
  }

  get organizationDefaultFinancialContactId(): string | null {
    return this.organization?.defaultFinancialContactId ?? null;
  }

  /** Whether the organization's invoices go to this member. */
  get isDefaultFinancialContact(): boolean {
    return Boolean(this.userId) && this.userId === this.organizationDefaultFinancialContactId;
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      kind: [validates.presence(), validates.inclusion({ in: kinds.map(({ value }) => value) })],
      organization: validates.presence(),
      user: [validates.belongsTo(), unique.membershipUser(this)],
    }));
  }
}
