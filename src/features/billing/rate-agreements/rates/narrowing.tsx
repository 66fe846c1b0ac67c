import { CRITERION_INPUTS } from '@features/billing/shift-scopes/criterion-inputs';
import type { HostForm } from '@features/billing/shift-scopes/criterion-props';
import { ShiftScopeFields } from '@features/billing/shift-scopes/shift-scope-fields';
import { ShiftScopeRows } from '@features/billing/shift-scopes/shift-scope-rows';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { formatInZone } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import type { Rate } from '@records/rates/rate';
import type { ShiftSetTimeCardConstraint } from '@records/rates/shift-set-time-card-constraint';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { CardRow } from '@ui/cards/card-row';
import { observer } from 'mobx-react-lite';

/** A rate or a constraint: both apply only to some trailers, materials and shifts. */
type Narrowed = Rate | ShiftSetTimeCardConstraint;

interface FieldsProps {
  form: HostForm;
  of: Narrowed;
  /** Without it, trailer classifications are one of the scope's criteria. */
  hasTrailerField?: boolean;
}

export const NarrowingFields = observer(function NarrowingFields({
  form,
  of,
  hasTrailerField = true,
}: FieldsProps) {
  // Both types declare these lists in the same way, but the compiler cannot see that in a union.
  const owner = of as Rate;

  const idsField = (name: 'trailerClassifications' | 'materialTypes', label: string) => ({
    label,
    blankLabel: 'Any',
    isDisabled: form.isSubmitting,
    value: owner.idsOf(name),
    onChange: (ids: string[]) => owner.setIdsOf(name, ids),
  });

  return (
    <>
      {hasTrailerField && (
        <TrailerClassificationPicker {...idsField('trailerClassifications', 'Trailer types')} isMultiple />
      )}
      <MaterialTypePicker {...idsField('materialTypes', 'Material types')} isMultiple />
      {of.shiftScope && (
        <ShiftScopeFields form={form} scope={of.shiftScope} offersTrailers={!hasTrailerField} />
      )}
    </>
  );
});

export const NarrowingRows = observer(function NarrowingRows({ of }: { of: Narrowed }) {
  return (
    <>
      <CardRow label="Trailer types" valueIfBlank="Any">
        {joinPresent(
          of.trailerClassifications.map(({ name }) => name),
          ', ',
        )}
      </CardRow>
      <CardRow label="Material types" valueIfBlank="Any">
        {joinPresent(
          of.materialTypes.map(({ name }) => name),
          ', ',
        )}
      </CardRow>
      <ShiftScopeRows shiftScope={of.shiftScope} />
    </>
  );
});

/** "Jul 1, 2025 – Dec 31, 2025", or nothing where a rate holds at any time. */
export function describePeriod(scope: Maybe<ShiftScope>): string {
  if (!scope) return '';

  const [from, until] = [scope.startAtMin, scope.startAtMax].map((at) => formatInZone(at, 'll', scope.zone));
  if (from && until) return `${from} – ${until}`;

  return (from && `From ${from}`) || (until && `Until ${until}`) || '';
}

/** "Tri-Axle · Jul 1, 2025 – Dec 31, 2025 · 2 criteria", or nothing when it applies to every shift. */
export function describeNarrowing(
  { trailerClassifications, materialTypes, shiftScope }: Narrowed,
  period = describePeriod(shiftScope),
): string {
  const names = [...trailerClassifications, ...materialTypes].map(({ name }) => name);
  const criteria = shiftScope ? CRITERION_INPUTS.filter(({ isSet }) => isSet(shiftScope)) : [];
  const dates = compact([shiftScope?.startAtMin, shiftScope?.startAtMax]);
  const count = criteria.length - dates.length;

  return joinPresent([...names, period, count > 0 && countOf(count, 'criterion', 'criteria')], ' · ');
}
