import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** A developer, project or job asks its truckers for a type of certification during a period. */
export class CertificationRequirement extends record('certification-requirement', {
  periodStart: dateTime,
  periodEnd: dateTime,
  certificationType: belongsTo('certification-type'),
  requiredBy: belongsTo('has-certification-requirement', {
    polymorphic: true,
    inverse: 'certificationRequirements',
  }),
}) {}
