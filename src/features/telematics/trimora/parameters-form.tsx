import { range } from '@lib/lists/range';
import { roundTo } from '@lib/numbers/arithmetic';
import { CoordinatesMap } from '@ui/addresses/coordinates-map';
import { Btn } from '@ui/buttons/btn';
import { BtnToggle } from '@ui/buttons/btn-toggle';
import { Card, CardBody } from '@ui/cards/card';
import { DateInput } from '@ui/dates/date-input';
import { Form } from '@ui/forms/form';
import { FormGrid } from '@ui/forms/form-section';
import { useForm } from '@ui/forms/use-form';
import { NumberInput } from '@ui/inputs/number-input';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { AGG_LEVELS, weekdayName, WINDOWS } from './choices';
import type { Trimora } from './trimora';

const WEEKDAYS = range(0, 6).map((value) => ({ value, label: weekdayName(value) }));

/** The form that adds a statistic. It keeps its values after a save, so that the next statistic can differ in a single value. */
export const ParametersForm = observer(function ParametersForm({ trimora }: { trimora: Trimora }) {
  const form = useForm({ model: trimora });

  return (
    <Card title="Next Trimora">
      <CardBody>
        <Form form={form} submitLabel="Add Trimora">
          <CoordinatesMap
            label="Location"
            hint={
              trimora.latitude != null &&
              (trimora.isLocationSameAsBroker ? "The branch's center" : 'Click the map to choose a place')
            }
            zoom={9}
            value={{ latitude: trimora.latitude, longitude: trimora.longitude }}
            onChange={trimora.setLocationCoordinate}
          />
          {!trimora.isLocationSameAsBroker && (
            <Btn size="sm" onClick={trimora.setLocationToBroker}>
              Use the Branch's Center
            </Btn>
          )}
          <FormGrid>
            <NumberInput {...form.field('hourMinimumTempF', { label: 'Lowest temperature (°F)' })} />
            <NumberInput {...form.field('hourMaximumPrecipIn', { label: 'Most rain in an hour (in)' })} />
            <Select {...form.field('window', { label: 'Window' })} options={WINDOWS} />
            <NumberInput
              {...form.field('windowMinimumPavingHourPct', { label: 'Share of workable hours (%)' })}
              value={percent(trimora.windowMinimumPavingHourPct)}
              onChange={(share) => (trimora.windowMinimumPavingHourPct = share === null ? null : share / 100)}
            />
            <Select {...form.field('aggLevel', { label: 'Sum up by' })} options={AGG_LEVELS} />
            <Select
              label="Year"
              options={trimora.yearOptions}
              value={trimora.year}
              blankLabel="Other dates"
              onChange={trimora.updateYear}
            />
          </FormGrid>
          <MultiSelect
            {...form.field('workDays', { label: 'Work days' })}
            value={trimora.workDays as number[]}
            options={WEEKDAYS}
          />
          <BtnToggle
            size="sm"
            isActive={trimora.isDateInputShowing}
            onClick={() => (trimora.isDateInputShowing = !trimora.isDateInputShowing)}
          >
            Other Dates
          </BtnToggle>
          {trimora.isDateInputShowing && (
            <FormGrid>
              <DateInput {...form.field('dateMin', { label: 'First day' })} tense="past" />
              <DateInput {...form.field('dateMax', { label: 'Last day' })} tense="past" />
            </FormGrid>
          )}
        </Form>
      </CardBody>
    </Card>
  );
});

const percent = (share: number | null | undefined) => (share == null ? null : roundTo(share * 100, 2));
