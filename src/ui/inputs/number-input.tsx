import { cn } from '@ui/theme/cn';
import { type ReactNode, useState } from 'react';
import { CONTROL } from './control-styles';
import type { InputProps } from './input-props';
import { readTypedNumber } from './read-typed-number';
import { TextInput } from './text-input';

export type NumberInputProps = {
  placeholder?: string;
  prefix?: ReactNode;
  suffix?: ReactNode;
  takesFocus?: boolean;
  /** Phones then show the full keyboard, since their number pad has no minus sign. */
  allowsNegative?: boolean;
} & (
  | (InputProps<number, number | null> & { blankAsZero?: false })
  | (InputProps<number> & { blankAsZero: true })
);

const NUMBER_CHARACTERS = /^[\d\s.,+-]*$/;

/** Reports a number on every keystroke that leaves one, and null (or 0) when emptied. */
export function NumberInput(props: NumberInputProps) {
  const { value, onCommit, blankAsZero, allowsNegative } = props;
  const [draft, setDraft] = useState<string | null>(null);

  function read(text: string) {
    const number = readTypedNumber(text);
    return number === null && blankAsZero ? 0 : number;
  }

  function type(text: string) {
    if (!NUMBER_CHARACTERS.test(text)) return;
    setDraft(text);

    const number = read(text);
    if (typeof number === 'number') props.onChange(number);
    else if (number === null && !props.blankAsZero) props.onChange(null);
  }

  function commit() {
    setDraft(null);
    onCommit?.();
  }

  // "1." and "-" stay as typed, but a value that was changed from outside takes over.
  const isDraftShown = draft !== null && [undefined, value ?? null].includes(read(draft));

  return (
    <TextInput
      {...props}
      value={isDraftShown ? draft : String(value ?? '')}
      onChange={type}
      onCommit={commit}
      input={{
        inputMode: allowsNegative ? 'text' : 'decimal',
        autoComplete: 'off',
        className: cn(CONTROL, 'tabular-nums'),
      }}
    />
  );
}
