import type { InputProps } from '@ui/inputs/input-props';
import { NumberInput } from '@ui/inputs/number-input';
import { type ReactNode, useState } from 'react';

interface Props extends InputProps<number, number | null> {
  prefix?: ReactNode;
  suffix?: ReactNode;
}

/** An input for a number that a report always needs. If the user leaves it empty, the last number returns. */
export function TargetInput({ value, onChange, ...props }: Props) {
  const [isEmptied, setIsEmptied] = useState(false);

  function type(next: number | null) {
    setIsEmptied(next === null);
    onChange(next);
  }

  return (
    <NumberInput
      {...props}
      value={isEmptied ? null : value}
      onChange={type}
      onCommit={() => setIsEmptied(false)}
    />
  );
}
