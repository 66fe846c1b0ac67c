import { formatTimeOfDay } from '@lib/dates/format-in-zone';
import { roundTo } from '@lib/numbers/arithmetic';
import { countOf } from '@lib/text/pluralize';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import { NumberInput } from '@ui/inputs/number-input';
import { EditValue } from '@ui/settings/edit-value';
import { SettingForm } from '@ui/settings/setting-form';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { durationText, HOUR } from './paired-rules';
import { shownAs } from './shown-as';
import { useTopMeta } from './use-loaded';

const DEFAULT_MAX_UNTRACKED_MINUTES = 30;

export const TIME_OF_DAY: RowParts = {
  customShowComponent: shownAs((time: string) => formatTimeOfDay(time) || time),

  customEditComponent: (props: SettingEditorProps<string>) => (
    <EditValue {...props}>
      {/* People are reminded by day, so "4" in a blank field is 4 PM. */}
      {(field) => <TimeOfDayInput {...field} firstBlankHour={9} isClearable />}
    </EditValue>
  ),
};

/** A duration that the user types in hours. The server stores seconds. */
export const HOURS: RowParts = {
  customShowComponent: shownAs(durationText),

  customEditComponent: (props: SettingEditorProps<number>) => (
    <SettingForm
      editor={props}
      initial={{ hours: props.value == null ? null : roundTo(props.value / HOUR, 4) }}
      toValues={({ hours }) => ({ [props.attribute]: hours === null ? null : Math.round(hours * HOUR) })}
      problemOf={({ hours }) => ((hours ?? 0) < 0 ? 'The hours cannot be negative.' : null)}
    >
      {(form) => (
        <NumberInput
          {...form.field('hours', { label: props.label })}
          suffix="hours"
          isLabelHidden
          takesFocus
          className="max-w-40"
        />
      )}
    </SettingForm>
  ),
};

export const MAX_UNTRACKED_MINUTES: RowParts = {
  attributeType: 'integer',
  unit: 'minutes',
  hint: 'In minutes.',

  customShowComponent: observer(function ShowMaxUntrackedMinutes({ model, value }: SettingViewProps<number>) {
    const byDefault = useTopMeta<number>(model, 'default-gps-notification-max-untracked-minutes');
    if (value == null && byDefault.isLoading) return 'Loading…';

    const minutes = countOf(value ?? byDefault.value ?? DEFAULT_MAX_UNTRACKED_MINUTES, 'minute');

    return value == null ? `${minutes} (default)` : minutes;
  }),
};
