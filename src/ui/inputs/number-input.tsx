import { useService } from '@core/services/use-service';
import { Device } from '@platform/shell/device';
import { cn } from '@ui/theme/cn';
import { type ReactNode, useState } from 'react';
import { CONTROL } from './control-styles';
import type { InputProps } from './input-props';
import { readTypedNumber } from './read-typed-number';
import { TextInput } from './text-input';
import { useHeldText } from './use-held-text';

export type NumberInputProps = {
  placeholder?: string;
  prefix?: ReactNode;
  suffix?: ReactNode;
  takesFocus?: boolean;
  /** A smaller number is an error, and is not reported. */
  min?: number;
  /** Phones then show the full keyboard, since their number pad has no minus sign. */
  allowsNegative?: boolean;
} & (
  | (InputProps<number, number | null> & { blankAsZero?: false })
  | (InputProps<number> & { blankAsZero: true })
);

const FORM_WANTED = 'Enter a number, such as 21.5';

/** Reports a number on every keystroke that leaves one, and null (or 0) when emptied. Other text is an error. */
export function NumberInput(props: NumberInputProps) {
  const { value, prefix, onCommit, blankAsZero, allowsNegative, min = -Infinity } = props;
  const { hasDecimalComma } = useService(Device);
  const [draft, setDraft] = useState<{ text: string; valueBefore: number | null }>();
  const unreadable = useHeldText({ ...props, onWithdraw: props.onWithdraw ?? putBack });

  /** People also type the "$" that stands before the field. */
  function read(text: string) {
    const hasPrefix = typeof prefix === 'string' && text.startsWith(prefix);
    const number = readTypedNumber(hasPrefix ? text.slice(prefix.length) : text, hasDecimalComma);
    return number === null && blankAsZero ? 0 : number;
  }

  function report(number: number | null) {
    if (props.blankAsZero) props.onChange(number ?? 0);
    else props.onChange(number);
  }

  function putBack() {
    if (draft) report(draft.valueBefore);
  }

  function type(text: string) {
    const number = read(text);

    if (number === undefined || (number !== null && number < min)) {
      unreadable.hold(text, number === undefined ? FORM_WANTED : `Enter ${min} or more`);
      setDraft(undefined);
    } else {
      unreadable.drop();
      setDraft({ text, valueBefore: draft ? draft.valueBefore : (value ?? null) });
      report(number);
    }
  }

  function commit() {
    setDraft(undefined);
    if (unreadable.finish()) onCommit?.();
  }

  // "1." stays as typed, but a value that was changed from outside takes over.
  const text = draft && read(draft.text) === (value ?? null) ? draft.text : String(value ?? '');

  return (
    <TextInput
      {...props}
      value={unreadable.text ?? text}
      error={unreadable.error}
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
