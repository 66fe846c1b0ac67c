import { type ClearableProps, pickHandler } from './input-props';
import { SegmentedInput } from './segmented-input';

const DEFAULT = { value: null, label: 'Default' };

const YES_NO = [
  { value: true, label: 'Yes' },
  { value: false, label: 'No' },
];

/** Offers Yes and No for a value that may also be missing. If it can be cleared, "Default" (null) comes first. */
export function YesNoInput(props: ClearableProps<boolean>) {
  return (
    <SegmentedInput<boolean | null>
      {...props}
      options={props.isClearable ? [DEFAULT, ...YES_NO] : YES_NO}
      onChange={pickHandler(props)}
      onCommit={undefined}
    />
  );
}
