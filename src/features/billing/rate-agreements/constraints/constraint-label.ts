import { formatKey } from '@lib/labels/key-labels';
import { formatCurrency } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';

/** "Minimum of $448.00" */
export function describeConstraint({
  constraintType,
  constrainedAmount,
}: ShiftSetTimeCardConstraint): string {
  return joinPresent([formatKey(constraintType), formatCurrency(constrainedAmount)], ' of ');
}

export function constraintName(constraint: ShiftSetTimeCardConstraint): string {
  return constraint.name || describeConstraint(constraint) || 'Constraint';
}

/** The units whose amounts count, or, for "not applicable", those that do not. */
export function describeUnits(constraint: ShiftSetTimeCardConstraint): string {
  const labels = joinPresent(
    constraint.serviceTypeUnitOfMeasures.map(({ label }) => label),
    ', ',
  );
  if (!labels) return 'All units';

  return constraint.serviceTypeUnitOfMeasuresConstraintType === 'not_applicable'
    ? `All units but ${labels}`
    : labels;
}

/** Expenses that are passed on, and so should not use up a driver's guarantee. */
const RECOMMENDED_STUOMS = ['Transportation / Tolls paid', 'Transportation / Fuel Surcharge Load'];

/** Returns the usual units that the constraint does not list yet, for a constraint that lists the units to leave out. */
export function unitsToRecommend(constraint: ShiftSetTimeCardConstraint): string[] {
  if (constraint.serviceTypeUnitOfMeasuresConstraintType !== 'not_applicable') return [];

  return RECOMMENDED_STUOMS.filter((label) =>
    constraint.serviceTypeUnitOfMeasures.every((unit) => unit.label !== label),
  );
}
