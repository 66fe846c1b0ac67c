import { formatKey } from '@lib/labels/key-labels';
import type { Maybe } from '@lib/values/presence';
import { Checkbox } from '@ui/inputs/checkbox';
import type { InputProps } from '@ui/inputs/input-props';
import { NumberInput } from '@ui/inputs/number-input';
import { TextArea } from '@ui/inputs/text-area';
import { TextInput } from '@ui/inputs/text-input';
import { MultiSelect } from '@ui/selects/multi-select';
import { Select } from '@ui/selects/select';
import { keyOptions } from '../selects/option';
import type { ReferenceField } from './reference-list';

type Look = Pick<ReferenceField, 'label' | 'rules' | 'align' | 'isUnlisted'> & { hint?: string };

/**
 * The usual kinds of fields. For any other, write a plain `ReferenceField`. `{}` only shows the value. Fields without a return
 * type fit values that may be null, and values that never are.
 */
export const fields = {
  text: ({ hint, ...field }: Look = {}) => ({
    input: (props: InputProps<string>) => <TextInput {...props} hint={hint} />,
    ...field,
  }),

  longText: ({ hint, ...field }: Look = {}) => ({
    input: (props: InputProps<string>) => <TextArea {...props} hint={hint} />,
    ...field,
  }),

  number: ({ hint, ...field }: Look = {}): ReferenceField<Maybe<number>> => ({
    input: (props) => <NumberInput {...props} hint={hint} />,
    ...field,
  }),

  flag: ({ hint, ...field }: Look = {}) => ({
    input: (props: InputProps<boolean>) => <Checkbox {...props} hint={hint} />,
    ...field,
  }),

  choice: <Key extends string>(
    keys: readonly Key[],
    { hint, ...field }: Look = {},
  ): ReferenceField<Maybe<Key>> => ({
    input: (props) => <Select {...props} hint={hint} options={keyOptions(keys)} />,
    show: (key) => formatKey(key),
    ...field,
  }),

  choices: <Key extends string>(
    keys: readonly Key[],
    { hint, labelOf = formatKey, ...field }: Look & { labelOf?: (key: Key) => string } = {},
  ): ReferenceField<readonly Key[]> => ({
    input: (props) => <MultiSelect {...props} hint={hint} options={keyOptions(keys, labelOf)} />,
    show: (chosen) => chosen.map((key) => labelOf(key)).join(', '),
    ...field,
  }),
};
