import type { Maybe } from '@lib/values/presence';
import { DateInput } from '@ui/dates/date-input';
import type { FormController } from '@ui/forms/form-controller';
import { NumberInput } from '@ui/inputs/number-input';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { SettingForm } from '@ui/settings/setting-form';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { RowParts } from '../tables/setting-row';
import {
  audit,
  daysThreshold,
  expectingWithDate,
  gpsFrequency,
  notifyWithHours,
  type PairedRules,
} from './paired-rules';

/** `isOn` is null if the branch's value holds. */
type Staged<Entries> = Entries & { isOn: boolean | null };

export const DAYS_THRESHOLD = paired(daysThreshold, (form) => (
  <NumberInput {...form.field('days', { label: 'After' })} suffix="days" />
));

export const GPS_FREQUENCY = paired(gpsFrequency, (form) => (
  <>
    <NumberInput {...form.field('hours', { label: 'Hours' })} />
    <NumberInput {...form.field('minutes', { label: 'Minutes' })} />
  </>
));

export const NOTIFY_WITH_HOURS = paired(notifyWithHours, (form) => (
  <NumberInput {...form.field('hours', { label: 'Lead time' })} suffix="hours" />
));

export const EXPECTING_WITH_DATE = paired(expectingWithDate, (form) => (
  <DateInput {...form.field('date', { label: 'From' })} isClearable />
));

export const AUDIT = paired(
  audit,
  (form) => <DateInput {...form.field('date', { label: 'Start On' })} isClearable />,
  'Save Changes',
);

function paired<Stored, Entries extends object>(
  rules: PairedRules<Stored, Entries>,
  inputs: (form: FormController<Staged<Entries>>) => ReactNode,
  submitLabel?: string,
): RowParts {
  const storedOn = ({ model, dependentAttribute = '' }: SettingViewProps) =>
    model.getValue(dependentAttribute) as Maybe<Stored>;

  function storedOf(staged: Staged<Entries>): Maybe<Stored> {
    if (staged.isOn === null) return null;
    return staged.isOn ? rules.storedOf(staged) : rules.storedWhenOff(staged);
  }

  const ShowPaired = observer(function ShowPaired(props: SettingViewProps<boolean>) {
    const stored = storedOn(props);

    if (!props.value) return 'No';
    return stored ? `Yes, ${rules.describe(stored)}` : 'Yes';
  });

  function EditPaired(props: SettingEditorProps<boolean>) {
    const { attribute, dependentAttribute = '', label, value, isInheritable = false } = props;

    return (
      <SettingForm<Staged<Entries>>
        editor={props}
        submitLabel={submitLabel}
        initial={{ ...rules.entriesOf(storedOn(props)), isOn: value ?? (isInheritable ? null : false) }}
        isProposal={Boolean(value && !storedOn(props))}
        problemOf={(staged) => (staged.isOn ? rules.problemOf?.(staged) : null)}
        toValues={(staged) => {
          const stored = storedOf(staged);
          return { [attribute]: staged.isOn, ...(stored !== undefined && { [dependentAttribute]: stored }) };
        }}
      >
        {(form) => (
          <>
            <YesNoInput
              label={label}
              isLabelHidden
              isClearable={isInheritable}
              isDisabled={form.isSubmitting}
              value={form.model.isOn}
              onChange={(isOn: boolean | null) => (form.model.isOn = isOn)}
            />
            {form.model.isOn && <div className="flex gap-3 *:max-w-52 *:flex-1">{inputs(form)}</div>}
          </>
        )}
      </SettingForm>
    );
  }

  return { customShowComponent: ShowPaired, customEditComponent: EditPaired };
}
