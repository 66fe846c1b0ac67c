import { belongsTo, dateTime } from '@core/store/fields';
import { record } from '@data/records/record';

/** A developer, project or job requires a type of certification from its truckers during a period. */
export class CertificationRequirement extends record('certification-requirement', {
  periodStart: dateTime,
  periodEnd: dateTime,
  certificationType: belongsTo('certification-type'),
  requiredBy: belongsTo('has-certification-requirement', {
    polymorphic: true,
    inverse: 'certificationRequirements',
  }),
}) {}
