import { lazy } from '@core/reactive/lazy';
import type { LinkTarget } from '@core/router/link-target';
import { belongsTo, boolean, hasMany, string, set } from '@core/store/fields';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';
import { SessionUser } from '@session/user/session-user';
import { unique } from '../validators/unique';
import { CertificationTypeMetadata } from './certification-type-metadata';

export const statuses = ['editing', 'active', 'inactive'] as const;

export class CertificationType extends record('certification-type', {
  name: string,
  requiresExpiration: boolean({ default: true }),
  /** The kind of organization that can hold such a certification, for example "Trucker". */
  canApplyTo: string({ default: '' }),
  /** The kinds of record that can require such a certification, for example "Developer". */
  canBeRequirementOf: set<string>(),
  canDelete: boolean({ default: false, readOnly: true }),
  broker: belongsTo('broker'),
  certifications: hasMany('certification', { inverse: 'certificationType' }),
}) {
  get canApplyToTypes(): string[] {
    return this.use(CertificationTypeMetadata).canApplyToTypes;
  }

  get canBeRequirementOfTypes(): string[] {
    return this.use(CertificationTypeMetadata).canBeRequirementOfTypes;
  }

  get isEditable(): boolean {
    return this.use(SessionUser).isUserBranchManager;
  }

  get listLink(): LinkTarget {
    return { to: 'browse.branches.show.certification-types', params: { branch_id: this.brokerId ?? '' } };
  }

  get showLink(): LinkTarget {
    const params = { ...this.listLink.params, certification_type_id: this.id };
    return { to: 'browse.branches.show.certification-types.show', params };
  }

  @lazy get validations(): Validations {
    return validations(this, () => ({
      name: [validates.presence(), unique.nameInBranch(this)],
      canApplyTo: [validates.presence(), validates.async({}, () => checkCanApplyTo(this))],
      canBeRequirementOf: validates.async({ allowBlank: true }, () => checkCanBeRequirementOf(this)),
    }));
  }
}

function* checkCanApplyTo(type: CertificationType): Flow<true | string> {
  yield* type.use(CertificationTypeMetadata).load();
  return type.canApplyToTypes.includes(type.canApplyTo ?? '') || 'This field is not included in the list';
}

function* checkCanBeRequirementOf(type: CertificationType): Flow<true | string> {
  yield* type.use(CertificationTypeMetadata).load();

  const allowed = type.canBeRequirementOfTypes;
  return (
    type.canBeRequirementOf.every((name) => allowed.includes(name)) || 'Requirements must have valid types'
  );
}
