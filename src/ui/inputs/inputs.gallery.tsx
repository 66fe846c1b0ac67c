import { Specimen } from '@ui/gallery/specimen';
import { useValue } from '@ui/gallery/use-value';
import { MarkdownEditor } from '@ui/markdown-editor/markdown-editor';
import { Checkbox } from './checkbox';
import { HoursMinutesInput } from './hours-minutes-input';
import { NumberInput } from './number-input';
import { RadioGroup } from './radio-group';
import { SearchInput } from './search-input';
import { Switch } from './switch';
import { TextArea } from './text-area';
import { TextInput } from './text-input';
import { YesNoInput } from './yes-no-input';

const BILLING = [
  { value: 'hour', label: 'By the hour', description: 'From check-in to the last load.' },
  { value: 'ton', label: 'By the ton', description: 'From the tickets of the day.' },
  { value: 'load', label: 'By the load', isDisabled: true },
];

export function Typed() {
  const search = useValue('');

  return (
    <Specimen title="Typed" layout="stack" className="items-start md:grid-cols-3">
      <TextInput
        label="Job name"
        isRequired
        hint="Drivers see this on their phones."
        {...useValue('Route 9 overlay')}
      />
      <TextInput label="Job number" error="This field can't be blank" isRequired {...useValue('')} />
      <TextInput label="Customer" isDisabled {...useValue('Hallam Paving')} />
      <NumberInput label="Rate" prefix="$" suffix="per hr" {...useValue<number | null>(112.5)} />
      <NumberInput
        label="Quantity"
        suffix="tons"
        warning="That is more than the plant makes in a day."
        {...useValue<number | null>(9400)}
      />
      <HoursMinutesInput label="Minimum time" unit="minutes" {...useValue<number | null>(90)} />
      <SearchInput
        placeholder="Search plans"
        debounce={400}
        isShowingLoadingIcon
        value={search.value}
        onSearch={search.onChange}
      />
      <TextInput
        label="Small"
        isLabelHidden
        size="sm"
        placeholder="Small, without a label"
        {...useValue('')}
      />
      <TextArea
        label="Dispatch instructions"
        className="col-span-full"
        rows={2}
        {...useValue('Enter from the north gate.')}
      />
      <MarkdownEditor
        label="Release note"
        className="col-span-full"
        {...useValue('Plans can now be **put on hold**.')}
      />
    </Specimen>
  );
}

export function Picked() {
  return (
    <Specimen title="Picked" layout="stack" className="items-start md:grid-cols-3">
      <div className="grid gap-3 touch:gap-0">
        <Checkbox label="Prevailing wage" hint="Certified payroll is required." {...useValue(true)} />
        <Checkbox label="Night work" {...useValue(false)} />
        <Checkbox label="All shifts" isIndeterminate {...useValue(false)} />
        <Switch label="Track drivers" {...useValue(true)} />
        <Switch label="Send reminders" {...useValue(false)} />
      </div>
      <RadioGroup label="Billing" options={BILLING} {...useValue('hour')} />
      <div className="grid gap-4">
        <YesNoInput label="Requires trucking" {...useValue(true)} />
        <YesNoInput label="Approves tickets" isClearable {...useValue<boolean | null>(null)} />
      </div>
    </Specimen>
  );
}
