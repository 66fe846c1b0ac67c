import { useService } from '@core/services/use-service';
import { Device } from '@platform/shell/device';
import { Btn } from '@ui/buttons/btn';
import { cn } from '@ui/theme/cn';
import { type ReactNode, useState } from 'react';
import { CONTROL } from './control-styles';
import type { InputProps } from './input-props';
import { meaningsOf, readTypedNumber } from './read-typed-number';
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

const NOT_A_NUMBER = 'Enter a number, such as 21.5';
const AMBIGUOUS_NUMBER = 'Which number do you mean?';

/** Takes a number, and reports it on every key. An empty field reports null or 0. Any other text is an error. */
export function NumberInput(props: NumberInputProps) {
  const { value, prefix, onCommit, blankAsZero, allowsNegative, min = -Infinity } = props;
  const { hasDecimalComma } = useService(Device);
  const [draft, setDraft] = useState<{
    text: string;
    valueBefore: number | null;
    valueAfter?: number | null;
  }>();
  const unreadable = useHeldText({ ...props, onWithdraw: props.onWithdraw ?? putBack });

  /** People also type the "$" that stands before the field. */
  function withoutPrefix(text: string) {
    return typeof prefix === 'string' && text.startsWith(prefix) ? text.slice(prefix.length) : text;
  }

  const meaningsIn = (text: string) => meaningsOf(withoutPrefix(text), hasDecimalComma);
  const errorFor = (text: string) => (meaningsIn(text).length > 0 ? AMBIGUOUS_NUMBER : NOT_A_NUMBER);

  function read(text: string) {
    const number = readTypedNumber(withoutPrefix(text), hasDecimalComma);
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
      unreadable.hold(text, number === undefined ? errorFor(text) : `Enter ${min} or more`);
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

  // The caller may round the number. Then "7.2" must not change to "7" while the user types, or "7.25" would become "75".
  if (draft && draft.valueAfter === undefined) setDraft({ ...draft, valueAfter: value ?? null });

  // The typed text stays as it is, such as "1.". But if the value changes from outside, the field shows the new value.
  const isOwnValue = draft && [read(draft.text), draft.valueAfter].includes(value ?? null);
  const text = isOwnValue ? draft.text : String(value ?? '');
  const meanings = meaningsIn(unreadable.text ?? '');

  function choose(number: number) {
    type(String(number));
    setDraft(undefined);
    onCommit?.();
  }

  return (
    <TextInput
      {...props}
      value={unreadable.text ?? text}
      {...(meanings.length > 0
        ? { error: AMBIGUOUS_NUMBER, hint: <Meanings numbers={meanings} onChoose={choose} /> }
        : { error: unreadable.error })}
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

function Meanings({ numbers, onChoose }: { numbers: readonly number[]; onChoose: (number: number) => void }) {
  return (
    <div className="flex flex-wrap gap-2">
      {numbers.map((number) => (
        <Btn key={number} size="sm" onClick={() => onChoose(number)}>
          {String(number)}
        </Btn>
      ))}
    </div>
  );
}
