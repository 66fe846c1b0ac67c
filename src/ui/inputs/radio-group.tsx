import { isSameOptionValue, type Option } from '@ui/selects/option';
import { Field } from './field';
import type { InputProps } from './input-props';

interface Props<Value> extends InputProps<Value, NoInfer<Value>> {
  options: readonly Option<Value>[];
  /** The value under the pointer. Use this if the options also show elsewhere, such as on a map. */
  hovered?: Value;
  onHover?: (value: Value | undefined) => void;
}

/** Offers a few options that need an explanation. An option with the value null stands for "no value". */
export function RadioGroup<Value>(props: Props<Value>) {
  const { options, value, onChange, onCommit, hovered, onHover } = props;

  return (
    <Field {...props}>
      {({ id, name: _name, disabled, ...aria }) => (
        <div {...aria} role="radiogroup" className="flex flex-col gap-2 touch:gap-0">
          {options.map((option, index) => (
            <label
              key={index}
              data-hovered={(hovered !== undefined && hovered === option.value) || undefined}
              onPointerEnter={() => onHover?.(option.value)}
              onPointerLeave={() => onHover?.(undefined)}
              className="flex cursor-pointer items-start gap-2.5 rounded-xs outline-hover data-hovered:bg-hover data-hovered:outline-4 has-disabled:cursor-not-allowed has-disabled:opacity-60 touch:py-3"
            >
              <input
                type="radio"
                name={id}
                disabled={disabled || option.isDisabled}
                checked={isSameOptionValue(option.value, value ?? null)}
                onChange={() => {
                  onChange(option.value);
                  onCommit?.();
                }}
                className="mt-0.5 size-4 shrink-0 appearance-none rounded-full border border-ink-subtle bg-surface checked:border-5 checked:border-accent checked:bg-on-accent touch:mt-0 touch:size-5"
              />
              {option.leading}
              <span className="min-w-0 wrap-anywhere">
                {option.label}
                {option.description && (
                  <span className="block text-xs text-ink-subtle">{option.description}</span>
                )}
              </span>
            </label>
          ))}
        </div>
      )}
    </Field>
  );
}
