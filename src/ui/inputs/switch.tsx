import { cn } from '../theme/cn';
import { Field } from './field';
import type { InputProps } from './input-props';

/**
 * A switch for a setting that changes at once. In a form with a submit button, use a `Checkbox`. On paper, a switch that is on
 * shows as its name, and all others are left out.
 */
export function Switch(props: InputProps<boolean>) {
  const { value, onChange, onCommit } = props;

  return (
    <Field {...props} isInline className={cn(!value && 'print:hidden', props.className)}>
      {(control) => (
        <span className="relative flex h-6 w-10 shrink-0 items-center sm:h-5 sm:w-8 print:hidden">
          <input
            {...control}
            type="checkbox"
            role="switch"
            checked={value ?? false}
            aria-checked={value ?? false}
            onChange={(event) => {
              onChange(event.target.checked);
              onCommit?.();
            }}
            className="peer absolute inset-0 size-full cursor-pointer appearance-none rounded-full bg-line-strong transition-colors before:absolute before:-inset-2.5 checked:bg-accent disabled:cursor-not-allowed disabled:opacity-50 sm:before:-inset-1"
          />
          <span className="pointer-events-none relative ml-0.5 size-5 rounded-full bg-white shadow-sm peer-checked:translate-x-4 motion-safe:transition-transform sm:size-4 sm:peer-checked:translate-x-3" />
        </span>
      )}
    </Field>
  );
}
