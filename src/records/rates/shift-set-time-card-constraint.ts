import { belongsTo, boolean, hasMany, number, string } from '@core/store/fields';
import { record } from '@data/records/record';

/** A rule for the amounts of a driver day's time cards, such as a minimum for each day. */
export class ShiftSetTimeCardConstraint extends record('shift-set-time-card-constraint', {
  name: string,
  status: string,
  constraintType: string,
  constrainedAmount: number,
  currencyCode: string({ default: 'USD' }),
  serviceTypeUnitOfMeasuresConstraintType: string,
  shiftSetGroupedBy: string,
  canDelete: boolean({ readOnly: true }),

  constrained: belongsTo(['rate-agreement', 'tender']),
  shiftScope: belongsTo('shift-scope'),
  serviceTypeUnitOfMeasures: hasMany('service-type-unit-of-measure'),
  trailerClassifications: hasMany('trailer-classification'),
  materialTypes: hasMany('material-type'),
}) {}
