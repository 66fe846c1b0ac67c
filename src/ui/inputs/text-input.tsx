import { formatPhoneNumber } from '@lib/text/format-phone-number';
import { type ComponentProps, type ReactNode, useState } from 'react';
import { Affix } from './affix';
import { commitEvents } from './commit-events';
import { CONTROL, controlBox } from './control-styles';
import { Field } from './field';
import type { InputProps } from './input-props';

/** How the server writes a North American number. Anything else is shown as it was typed. */
const STORED_PHONE_NUMBER = /^\+1\d{10}$/;

/** No rule allows these. If a number is copied from Apple's Contacts, it has one at each end. */
const INVISIBLE_CHARACTERS = /[\u200B\u202A-\u202E\u2066-\u2069\uFEFF]/g;

export interface TextInputProps extends InputProps<string> {
  type?: 'text' | 'email' | 'tel' | 'url' | 'password';
  placeholder?: string;
  prefix?: ReactNode;
  suffix?: ReactNode;
  takesFocus?: boolean;
  /** Further attributes of the input element: `pattern`, `maxLength`, `autoComplete`, `ref`. */
  input?: ComponentProps<'input'>;
}

export function TextInput(props: TextInputProps) {
  const { value, onChange, onCommit, type = 'text', placeholder, prefix, suffix, takesFocus, input } = props;
  const text =
    (type === 'tel' && value && STORED_PHONE_NUMBER.test(value) ? formatPhoneNumber(value) : value) ?? '';

  // The reported text has no blanks at its ends. Phones add one after a word, and copied numbers often have one. But the field keeps
  // them while the user types, because another word may follow.
  const [typed, setTyped] = useState('');

  function change(newText: string) {
    setTyped(newText);
    onChange(type === 'password' ? newText : newText.trim());
  }

  function commit() {
    setTyped('');
    onCommit?.();
  }

  return (
    <Field {...props}>
      {(control) => (
        <div className={controlBox(props.size)}>
          <Affix side="start">{prefix}</Affix>
          <input
            {...control}
            {...commitEvents(commit)}
            {...{ type, placeholder, autoFocus: takesFocus }}
            className={CONTROL}
            value={typed.trim() === text ? typed : text}
            onChange={(event) => change(event.target.value.replaceAll(INVISIBLE_CHARACTERS, ''))}
            {...input}
          />
          <Affix side="end">{suffix}</Affix>
        </div>
      )}
    </Field>
  );
}
