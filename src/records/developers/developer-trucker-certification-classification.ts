import { belongsTo, hasMany, meta, string } from '@core/store/fields';
import { record } from '@data/records/record';

export class DeveloperTruckerCertificationClassification extends record(
  'developer-trucker-certification-classification',
  {
    name: string,
    developer: belongsTo('developer'),
    certifications: hasMany('developer-trucker-certification', { inverse: 'classification' }),
    meta: meta<{ current_user_can_destroy: boolean; current_user_can_create_certifications: boolean }>(),
  },
) {
  get currentUserCanDestroy(): boolean | undefined {
    return this.meta.current_user_can_destroy;
  }

  get currentUserCanCreateCertifications(): boolean | undefined {
    return this.meta.current_user_can_create_certifications;
  }
}
