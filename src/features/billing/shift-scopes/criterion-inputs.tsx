import { type WritableValues, assign } from '@core/reactive/assign';
import { TrailerClassificationPicker } from '@features/record-controls/pickers/classification-pickers';
import { MaterialSitePicker, MaterialTypePicker } from '@features/record-controls/pickers/material-pickers';
import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import { COUNTRY_CODE_OPTIONS, type RegionOption, STATE_CODE_OPTIONS } from '@lib/constants/regions';
import { WEEKDAY_NAMES } from '@lib/constants/weekdays';
import { padTwoDigits } from '@lib/numbers/number-texts';
import type { Maybe } from '@lib/values/presence';
import type { ShiftScope, ShiftScopeCriterion } from '@records/shift-scopes/shift-scope';
import { NO_ADDRESS } from '@ui/addresses/picked-address';
import { DateTimeInput } from '@ui/dates/date-time-input';
import { TimeOfDayInput } from '@ui/dates/time-of-day-input';
import type { InputProps } from '@ui/inputs/input-props';
import { NumberInput } from '@ui/inputs/number-input';
import { TextInput } from '@ui/inputs/text-input';
import { YesNoInput } from '@ui/inputs/yes-no-input';
import { MultiSelect } from '@ui/selects/multi-select';
import { observer } from 'mobx-react-lite';
import type { ComponentType, ReactNode } from 'react';
import type { CriterionProps } from './criterion-props';
import { DAYS_OF_WEEK_LABEL, SCOPE_CRITERIA } from './scope-criteria';
import { ScopeCostCodesPicker, ScopeDriversPicker, ScopeShiftsPicker } from './scope-pickers';
import { type ScopeSite, ScopeSiteInput, siteValues } from './scope-site-input';

export interface CriterionInput {
  label: string;
  isSet: (scope: ShiftScope) => boolean;
  /** The values that remove the criterion from a scope. */
  cleared: WritableValues<ShiftScope>;
  Input: ComponentType<CriterionProps>;
}

function single(key: ShiftScopeCriterion, render: (props: CriterionProps) => ReactNode): CriterionInput {
  return {
    label: SCOPE_CRITERIA[key].label,
    isSet: (scope) => scope.shiftScopeAttributes.includes(key),
    cleared: { [key]: null },
    Input: observer(render),
  };
}

function several(
  key: Extract<keyof ShiftScope, `${string}Ids` | `${string}Codes`>,
  label: string,
  render: (field: InputProps<readonly string[], string[]>, props: CriterionProps) => ReactNode,
): CriterionInput {
  return {
    label,
    isSet: (scope) => scope[key].length > 0,
    cleared: { [key]: [] },
    Input: observer((props: CriterionProps) =>
      render(props.form.fieldOf(props.scope, key, { label }), props),
    ),
  };
}

/** "Until 12 AM" means until the end of the day. It is not stored as 0, because a limit of 0 counts as none. */
const LAST_MINUTE = 24 * 60 - 1;

const timeText = (minutes: Maybe<number>) =>
  minutes == null ? null : `${padTwoDigits(Math.floor(minutes / 60))}:${padTwoDigits(minutes % 60)}`;

const timeOfDay = (key: 'minuteMin' | 'minuteMax') =>
  single(key, ({ form, scope, label, zone }) => {
    const field = form.fieldOf(scope, `${key}Time`, { label });
    const minutes = scope[key];
    const isOverMidnight = key === 'minuteMax' && minutes != null && minutes < (scope.minuteMin ?? 0);

    function setTime(time: string) {
      const typed = Number(time.slice(0, 2)) * 60 + Number(time.slice(3));
      assign(scope, { timeZoneId: zone, [key]: typed || (key === 'minuteMax' ? LAST_MINUTE : 0) });
    }

    return (
      <TimeOfDayInput
        {...field}
        hint={`In the time zone ${zone}`}
        warning={
          isOverMidnight
            ? 'Before the earliest time of day, so night shifts may not match. Split the night at midnight to be sure.'
            : undefined
        }
        // For an evening rate from 6 PM, "11" is 11 PM.
        workStart={key === 'minuteMax' ? timeText(scope.minuteMin) : null}
        value={timeText(minutes)}
        onChange={setTime}
      />
    );
  });

const instant = (key: 'startAtMin' | 'startAtMax') =>
  single(key, ({ form, scope, label, zone }) => (
    <DateTimeInput
      {...form.fieldOf(scope, key, { label })}
      timeZoneId={zone}
      firstBlankHour={0}
      {...(key === 'startAtMax' && { isUpperLimit: true, tense: 'upcoming', since: scope.startAtMin })}
      onChange={(at: Date) => assign(scope, { timeZoneId: zone, [key]: at })}
    />
  ));

const amount = (key: Extract<ShiftScopeCriterion, `loaded${string}` | `tenderOffer${string}`>) =>
  single(key, ({ form, scope, label }) => (
    <NumberInput {...form.fieldOf(scope, key, { label })} suffix={SCOPE_CRITERIA[key].unit} />
  ));

const flag = (key: Extract<ShiftScopeCriterion, `is${string}`>) =>
  single(key, ({ form, scope, label }) => <YesNoInput {...form.fieldOf(scope, key, { label })} />);

const words = (key: 'jobNumber' | 'notJobNumber' | 'phaseName') =>
  single(key, ({ form, scope, label }) => (
    <TextInput {...form.fieldOf(scope, key, { label, blankAsNull: true })} />
  ));

const nearSite = (site: ScopeSite, alsoCleared?: WritableValues<ShiftScope>): CriterionInput => ({
  ...single(`${site}Address`, (props) => <ScopeSiteInput {...props} site={site} />),
  isSet: (scope) => scope.shiftScopeAttributes.some((key) => key.startsWith(site)),
  cleared: { ...siteValues(site, NO_ADDRESS), [`${site}AddressProximityMeters`]: null, ...alsoCleared },
});

const WEEKDAYS = WEEKDAY_NAMES.map((label, value) => ({ value, label }));

const daysOfWeek: CriterionInput = {
  label: DAYS_OF_WEEK_LABEL,
  isSet: (scope) => scope.daysOfWeek.length > 0,
  cleared: { daysOfWeek: [] },
  Input: observer(({ form, scope, label, zone }: CriterionProps) => (
    <MultiSelect<number>
      {...form.fieldOf(scope, 'daysOfWeek', { label })}
      options={WEEKDAYS}
      onChange={(days) => assign(scope, { timeZoneId: zone, daysOfWeek: days })}
    />
  )),
};

const regionOptions = (regions: readonly RegionOption[]) =>
  regions.map(({ code, name }) => ({ value: code, label: name }));

export const TRAILER_CRITERION = several(
  'trailerClassificationIds',
  SCOPE_CRITERIA.trailerClassifications.label,
  (field) => <TrailerClassificationPicker {...field} isMultiple />,
);

/** Every way to narrow a scope, in the order in which they are offered. */
export const CRITERION_INPUTS: readonly CriterionInput[] = [
  timeOfDay('minuteMin'),
  timeOfDay('minuteMax'),
  daysOfWeek,
  amount('tenderOfferLeadTimeMinutesMin'),
  amount('tenderOfferLeadTimeMinutesMax'),
  amount('loadedMilesMin'),
  amount('loadedMilesMax'),
  amount('loadedMinutesMin'),
  amount('loadedMinutesMax'),
  flag('isFirstInDriverDay'),
  flag('isLastInDriverDay'),
  flag('isDefaultContractor'),
  words('jobNumber'),
  words('notJobNumber'),
  words('phaseName'),
  instant('startAtMin'),
  instant('startAtMax'),
  nearSite('startSite', { startSiteAddressNonProximityMeters: null }),
  nearSite('jobSite'),
  TRAILER_CRITERION,
  several('customerIds', 'Customers', (field) => <CustomerPicker {...field} isMultiple />),
  several('materialSiteIds', 'Material sites', (field) => <MaterialSitePicker {...field} isMultiple />),
  several('materialTypeIds', 'Materials', (field) => <MaterialTypePicker {...field} isMultiple />),
  several('costCodeIds', 'Cost codes', (field) => <ScopeCostCodesPicker {...field} />),
  several('driverIds', 'Drivers', (field) => <ScopeDriversPicker {...field} />),
  several('tenderJobScheduleShiftIds', 'Shifts', (field, { form, scope }) => (
    <ScopeShiftsPicker {...field} tenderType={scope.tenderType} onLookUp={form.waitFor} />
  )),
  several('stateCodes', 'States', (field) => (
    <MultiSelect<string> {...field} options={regionOptions(STATE_CODE_OPTIONS)} />
  )),
  several('countryCodes', 'Countries', (field) => (
    <MultiSelect<string> {...field} options={regionOptions(COUNTRY_CODE_OPTIONS)} />
  )),
];
