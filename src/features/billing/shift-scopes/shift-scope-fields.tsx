import { assign } from '@core/reactive/assign';
import { without } from '@lib/lists/membership';
import type { ShiftScope } from '@records/shift-scopes/shift-scope';
import { Btn } from '@ui/buttons/btn';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { CRITERION_INPUTS, type CriterionInput, TRAILER_CRITERION } from './criterion-inputs';
import type { HostForm } from './criterion-props';

interface Props {
  form: HostForm;
  scope: ShiftScope;
  /** False if the rate or constraint has a field of its own for trailer classifications. */
  offersTrailers: boolean;
}

/** Edits a scope in place: an input for each criterion that it holds, and a select that adds another. */
export const ShiftScopeFields = observer(function ShiftScopeFields({ form, scope, offersTrailers }: Props) {
  const [shown, setShown] = useState(() => CRITERION_INPUTS.filter(({ isSet }) => isSet(scope)));

  const offered = CRITERION_INPUTS.filter(
    (criterion) => !shown.includes(criterion) && (offersTrailers || criterion !== TRAILER_CRITERION),
  );

  function remove(criterion: CriterionInput) {
    assign(scope, criterion.cleared);
    setShown(without(shown, criterion));
  }

  return (
    <>
      {shown.map((criterion) => (
        <div key={criterion.label} className="col-span-full flex items-start gap-2">
          <div className="min-w-0 flex-1">
            <criterion.Input form={form} scope={scope} label={criterion.label} zone={scope.zone} />
          </div>
          <Btn
            variant="ghost"
            icon="times"
            className="mt-6"
            aria-label={`Remove ${criterion.label}`}
            isDisabled={form.isSubmitting}
            onClick={() => remove(criterion)}
          />
        </div>
      ))}
      <Select<CriterionInput>
        label="Add a criterion"
        blankLabel="Time, distance, job, site…"
        className="col-span-full"
        isDisabled={form.isSubmitting}
        options={offered.map((criterion) => ({ value: criterion, label: criterion.label }))}
        value={null}
        onChange={(criterion: CriterionInput) => setShown([...shown, criterion])}
      />
    </>
  );
});
