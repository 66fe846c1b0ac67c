import type { FieldProps } from '@ui/inputs/input-props';

/** The names of an object's values, without its methods. */
export type FieldName<Model> = {
  [Name in keyof Model & string]: Model[Name] extends (...args: never) => unknown ? never : Name;
}[keyof Model & string];

/** Everything that an input needs to edit one value. Spread it: `<TextInput {...field} />`. */
export interface BoundField<Value> extends FieldProps {
  value: Value;
  onChange: (value: Value) => void;
  onCommit?: () => void;
  onWithdraw?: () => void;
}
