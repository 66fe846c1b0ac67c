import { lazy } from '@core/reactive/lazy';
import { belongsTo, boolean, hasMany, json, meta, string } from '@core/store/fields';
import { validates } from '@core/validation/validates';
import { type Validations, validations } from '@core/validation/validations';
import { record } from '@data/records/record';

interface DeveloperMeta {
  current_user_can_manage_reference_types: boolean;
  current_user_can_manage_certified_weighers: boolean;
  current_user_can_manage_trucker_certification_classifications: boolean;
  current_user_can_manage_projects: boolean;
}

/** An owner of the construction projects that a branch works on. */
export class Developer extends record(
  'developer',
  {
    name: string,
    externalDeveloperId: string,
    weigherSealLabel: string,
    /** The setting in force: the developer's own, or else the inherited one. */
    isPrevailingWage: boolean({ readOnly: true }),
    isPrevailingWageExplicit: json<boolean>({ default: null }),
    broker: belongsTo('broker'),
    developerCertifiedWeighers: hasMany('developer-certified-weigher', { inverse: 'developer' }),
    meta: meta<DeveloperMeta>(),
  },
  {
    is: ['organization', 'has-certification-requirement', 'subject'],
  },
) {
  @lazy get validations(): Validations {
    return validations(this, () => ({ broker: validates.presence() }));
  }
}
