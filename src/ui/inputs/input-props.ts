import type { ReactNode } from 'react';

export type ControlSize = 'sm' | 'base';

export type SaveState = 'idle' | 'saving' | 'saved' | 'failed';

/** The props that every input takes besides its value. */
export interface FieldProps {
  /** Screen readers need the label. If it is clear from the context, hide it instead of leaving it out. */
  label: string;
  isLabelHidden?: boolean;
  name?: string;
  hint?: ReactNode;
  error?: string | null;
  warning?: string | null;
  isRequired?: boolean;
  isDisabled?: boolean;
  /** Given by editors that save at once. */
  saveState?: SaveState;
  onRetry?: () => void;
  /** Marks a value that the user has changed from its default. */
  isDefaultChanged?: boolean;
  /** The field is highlighted for a second when this changes. Use it for values that another field fills in. */
  highlightOn?: unknown;
  size?: ControlSize;
  className?: string;
}

/** The props of every input. Both `form.field()` and `useAutosave()` return them. */
export interface InputProps<Value, Changed = Value> extends FieldProps {
  value: Value | null | undefined;
  onChange: (value: Changed) => void;
  /** Called when the user has finished: after typing, when they leave the field or press Enter, and after a choice at once. */
  onCommit?: () => void;
  /** Called when the typed text can no longer be read. While the user types "21,5", the input reports 21, which is then wrong. */
  onWithdraw?: () => void;
}

/** For an input that may be clearable. Only then does it report null. */
export type ClearableProps<Value> =
  | (InputProps<Value, NoInfer<Value>> & { isClearable?: false })
  | (InputProps<Value, NoInfer<Value> | null> & { isClearable: boolean });

/** Returns the function to call when the user picks a value. It takes null for a cleared choice. */
export function pickHandler<Value>(props: ClearableProps<Value>): (value: Value | null) => void {
  return (value) => {
    if (value !== null) props.onChange(value);
    else if (props.isClearable) props.onChange(null);
    props.onCommit?.();
  };
}
