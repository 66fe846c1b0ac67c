import type { ReactNode } from 'react';

export type ControlSize = 'sm' | 'base';

export type SaveState = 'idle' | 'saving' | 'saved' | 'failed';

/** The props that every input takes besides its value. */
export interface FieldProps {
  /** Always given, since screen readers need it; hide it where the context says enough. */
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
  size?: ControlSize;
  className?: string;
}

/** The contract of every input, which `form.field()` and `useAutosave()` both fill. */
export interface InputProps<Value, Changed = Value> extends FieldProps {
  value: Value | null | undefined;
  onChange: (value: Changed) => void;
  /** The user is done: on leaving or Enter after typing, and straight after `onChange` for a pick. */
  onCommit?: () => void;
  /** The typed text can no longer be read, so what was reported on the way to it (21, of "21,5") is void. */
  onWithdraw?: () => void;
}

/** Only an input that can be cleared reports null. */
export type ClearableProps<Value> =
  | (InputProps<Value, NoInfer<Value>> & { isClearable?: false })
  | (InputProps<Value, NoInfer<Value> | null> & { isClearable: boolean });

/** The one function through which a picking input reports a pick, or null for a cleared choice. */
export function pickHandler<Value>(props: ClearableProps<Value>): (value: Value | null) => void {
  return (value) => {
    if (value !== null) props.onChange(value);
    else if (props.isClearable) props.onChange(null);
    props.onCommit?.();
  };
}
