import { roundTo } from '@lib/numbers/arithmetic';
import { FieldSet } from './field-set';
import type { InputProps } from './input-props';
import { NumberInput } from './number-input';

interface Props extends InputProps<number, number | null> {
  /** The unit of `value`. */
  unit: 'hours' | 'minutes';
}

const MINUTES_IN = { hours: 60, minutes: 1 };

/** One duration, which can be entered in hours or in minutes. Each field follows the other. */
export function HoursMinutesInput({ value, onChange, onCommit, onWithdraw, unit, ...field }: Props) {
  const convert = (quantity: number, from: Props['unit'], to: Props['unit']) =>
    from === to ? quantity : (quantity * MINUTES_IN[from]) / MINUTES_IN[to];

  const inputIn = (shownUnit: Props['unit'], label: string, suffix: string) => (
    <NumberInput
      {...{ label, suffix, onCommit, onWithdraw }}
      isLabelHidden
      size={field.size}
      className="flex-1"
      value={value == null ? null : roundTo(convert(value, unit, shownUnit), 2)}
      onChange={(typed) => onChange(typed === null ? null : convert(roundTo(typed, 2), shownUnit, unit))}
    />
  );

  return (
    <FieldSet {...field} layoutClassName="items-center">
      {inputIn('hours', 'Hours', 'hr')}
      <span className="text-sm text-ink-subtle">=</span>
      {inputIn('minutes', 'Minutes', 'min')}
    </FieldSet>
  );
}
