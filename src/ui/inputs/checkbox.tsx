import { Icon } from '@ui/icons/icon';
import { Field } from './field';
import type { InputProps } from './input-props';

export function Checkbox(props: InputProps<boolean> & { isIndeterminate?: boolean }) {
  const { value, onChange, onCommit, isIndeterminate = false } = props;

  return (
    <Field {...props} isInline>
      {(control) => (
        <span className="relative flex size-4 shrink-0 items-center justify-center [print-color-adjust:exact] touch:size-5">
          <input
            {...control}
            ref={(input) => {
              if (input) input.indeterminate = isIndeterminate;
            }}
            type="checkbox"
            checked={value ?? false}
            onChange={(event) => {
              onChange(event.target.checked);
              onCommit?.();
            }}
            className="peer absolute inset-0 size-full cursor-pointer appearance-none rounded-sm border border-ink-subtle bg-surface before:absolute before:-inset-3 checked:border-accent checked:bg-accent indeterminate:border-accent indeterminate:bg-accent disabled:cursor-not-allowed disabled:opacity-50 aria-invalid:border-danger sm:before:-inset-1"
          />
          <Icon
            name={isIndeterminate ? 'minus' : 'check'}
            className="pointer-events-none relative hidden size-3 stroke-3 text-on-accent peer-checked:block peer-indeterminate:block"
          />
        </span>
      )}
    </Field>
  );
}
