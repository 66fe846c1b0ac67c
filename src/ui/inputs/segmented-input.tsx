import { BtnGrp, type BtnGrpOption } from '@ui/buttons/btn-grp';
import { Field } from './field';
import type { InputProps } from './input-props';

interface Props<Value> extends InputProps<Value, NoInfer<Value>> {
  options: readonly BtnGrpOption<Value>[];
}

/** Offers two to four short options, joined into one bar. */
export function SegmentedInput<Value extends string | number | boolean | null>(props: Props<Value>) {
  const { label, options, value, onChange, onCommit, size, isDisabled } = props;

  return (
    <Field {...props}>
      {({ 'aria-describedby': description }) => (
        <BtnGrp<Value>
          {...{ options, size, isDisabled }}
          aria-label={label}
          aria-describedby={description}
          selected={value ?? null}
          onSelect={(picked: Value) => {
            onChange(picked);
            onCommit?.();
          }}
        />
      )}
    </Field>
  );
}
