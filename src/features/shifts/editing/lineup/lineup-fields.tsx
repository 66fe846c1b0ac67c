import { lineupLabel } from '@features/plans/lineups/offered-lineups';
import { TruckerPicker } from '@features/record-controls/pickers/organization-pickers';
import { canWork } from '@lib/hauling/who-can-work';
import { capitalize } from '@lib/text/casing';
import { TRAILER_CLASSIFICATION_EQUIVALENT_TYPES } from '@records/lineups/lineup-job-schedule-shift';
import type { FormController } from '@ui/forms/form-controller';
import { FormSection } from '@ui/forms/form-section';
import { Checkbox } from '@ui/inputs/checkbox';
import { idOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type LineupPlacement, NEW_LINEUP } from './lineup-placement';

const EQUIVALENT_TYPES = TRAILER_CLASSIFICATION_EQUIVALENT_TYPES.map((value) => ({
  value,
  label: capitalize(value),
}));

interface Props {
  form: Pick<FormController<object>, 'fieldOf'>;
  placement: LineupPlacement;
}

export const LineupFields = observer(function LineupFields({ form, placement }: Props) {
  const { defaultTrucker } = placement.props.plan;

  return (
    <FormSection title="Lineup" columns={2}>
      <TruckerPicker
        {...form.fieldOf(placement, 'truckerId')}
        blankLabel="Decide later"
        only={canWork}
        hint={defaultTrucker?.companyName && `The plan's default is ${defaultTrucker.companyName}.`}
        warning={
          placement.isTruckerChangedTooLate
            ? 'The shift went out already. A change here does not change its tender.'
            : null
        }
        isClearable
      />
      {placement.needsLineup && (
        <Select
          {...form.fieldOf(placement, 'lineupId')}
          options={[
            ...idOptions(placement.props.lineups, lineupLabel),
            { value: NEW_LINEUP, label: 'A new lineup' },
          ]}
          blankLabel="None"
          hint={!placement.lineupId && 'These choices are kept only for shifts on a lineup.'}
          isClearable
        />
      )}

      {placement.isWanted && (
        <>
          <Select
            {...form.fieldOf(placement, 'trailerClassificationEquivalentType', {
              label: 'Equivalent trailers',
            })}
            options={EQUIVALENT_TYPES}
          />
          <Checkbox
            {...form.fieldOf(placement, 'isReadyToDispatch')}
            hint="Takes effect with a trucker, on an approved plan."
            className="col-start-1"
          />
          <Checkbox {...form.fieldOf(placement, 'isExpectingTimeCard', { label: 'Expect a time card' })} />
        </>
      )}
      <Checkbox
        {...form.fieldOf(placement, 'excludeFromLineupScenarios', { label: 'Keep out of lineup scenarios' })}
        className="col-span-full"
      />
    </FormSection>
  );
});
