import { WEEKDAY_NAMES } from '@lib/constants/weekdays';
import { toggled } from '@lib/lists/membership';
import { humanize, titleize } from '@lib/text/casing';
import { billingRequirements } from '@records/customers/customer';
import { TIME_CARD_APPROVAL_PROCESSES } from '@records/time-cards/approval-processes';
import { Checkbox } from '@ui/inputs/checkbox';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { keyOptions } from '@ui/selects/option';
import { Select } from '@ui/selects/select';
import { EditValue } from '@ui/settings/edit-value';
import type { SettingEditorProps, SettingViewProps } from '@ui/settings/setting-option';
import { observer } from 'mobx-react-lite';
import type { RowParts } from '../tables/setting-row';
import { LoadedValue } from './loaded-value';
import { shownAs } from './shown-as';
import { useAll, useTopMeta } from './use-loaded';

type Keys = readonly string[];

export const BILLING_REQUIREMENT = oneOf(billingRequirements, (key) => titleize(humanize(key)), 'Not set.');

export const APPROVAL_PROCESS = oneOf(TIME_CARD_APPROVAL_PROCESSES, humanize);

export const COST_CODES_VIA: RowParts = {
  customShowComponent: shownAs<string>(humanize),

  customEditComponent: observer(function EditPlanEstimatesCostCodesVia(props: SettingEditorProps<string>) {
    const offered = useTopMeta<Keys>(props.model, 'plan-estimates-cost-codes-via');

    return (
      <EditValue {...props}>
        {(field) => (
          <Select
            {...field}
            options={keyOptions(offered.value ?? [], humanize)}
            {...loadingProps(offered)}
            isClearable
          />
        )}
      </EditValue>
    );
  }),
};

export const VISIBLE_PLAN_STATUSES: RowParts = {
  customShowComponent: shownAs((statuses: Keys) => statuses.map(humanize).join(', ')),

  customEditComponent: observer(function EditVisiblePlanStatuses(props: SettingEditorProps<Keys>) {
    const offered = useTopMeta<Keys>(props.model, 'customer-operations-visible-plan-statuses');

    return (
      <EditValue {...props}>
        {(field) => (
          <MultiSelect<string>
            {...field}
            options={keyOptions(offered.value ?? [], humanize)}
            {...loadingProps(offered)}
          />
        )}
      </EditValue>
    );
  }),
};

export const FEEDBACK_REASONS: RowParts = {
  customShowComponent: observer(function ShowShiftFeedbackReasons({ value }: SettingViewProps<Keys>) {
    const reasons = useAll('shift-feedback-reason');
    const chosen = reasons.value?.filter(({ slug }) => slug && value?.includes(slug));

    return (
      <LoadedValue from={reasons} blank="None">
        {chosen?.map(({ name }) => name).join(', ')}
      </LoadedValue>
    );
  }),

  customEditComponent: observer(function EditShiftFeedbackReasons(props: SettingEditorProps<Keys>) {
    const reasons = useAll('shift-feedback-reason');
    const options = (reasons.value ?? []).flatMap(({ slug, name, kind }) =>
      slug ? [{ value: slug, label: name ?? humanize(slug), group: humanize(kind) }] : [],
    );

    return (
      <EditValue {...props}>
        {(field) => <MultiSelect<string> {...field} options={options} {...loadingProps(reasons)} />}
      </EditValue>
    );
  }),
};

export const WEEKDAYS: RowParts = {
  customShowComponent: shownAs(
    (days: readonly number[]) => days.map((day) => WEEKDAY_NAMES[day]).join(' '),
    'None',
  ),

  customEditComponent: (props: SettingEditorProps<readonly number[]>) => (
    <EditValue {...props}>
      {({ value, onChange, isDisabled }) => (
        <div className="grid gap-2">
          {WEEKDAY_NAMES.map((name, day) => (
            <Checkbox
              key={name}
              label={name}
              value={value?.includes(day)}
              isDisabled={isDisabled}
              onChange={() => onChange(toggled(value ?? [], day))}
            />
          ))}
        </div>
      )}
    </EditValue>
  ),
};

function oneOf(keys: Keys, labelOf: (key: string) => string, blank?: string): RowParts {
  return {
    customShowComponent: shownAs(labelOf, blank),

    customEditComponent: (props: SettingEditorProps<string>) => (
      <EditValue {...props}>
        {(field) => (
          <Select
            {...field}
            options={keyOptions(keys, labelOf)}
            blankLabel={props.isInheritable ? 'Same as the branch' : undefined}
            isClearable
          />
        )}
      </EditValue>
    ),
  };
}
