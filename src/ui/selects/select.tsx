import { Field } from '@ui/inputs/field';
import { type ClearableProps, pickHandler } from '@ui/inputs/input-props';
import { useEffect, useEffectEvent } from 'react';
import { isSameOptionValue, type Option } from './option';
import { OptionList, type OptionSource } from './option-list';
import { SelectShell } from './select-shell';

export interface SelectLook extends OptionSource {
  /** Shown while nothing is chosen: "Select", or "All" in a filter. */
  blankLabel?: string;
  /** Called when the list opens, so that its options can load only then. */
  onOpen?: () => void;
  /** Opens the list as soon as the select appears, for example because the user has just added this filter. */
  isInitiallyOpen?: boolean;
}

export type SelectProps<Value> = ClearableProps<Value> &
  SelectLook & {
    options: readonly Option<Value>[];
    /** The label of a value that is not among the options. By default, "Selected". */
    selectedLabel?: string | null;
    /** If the list has only one option and nothing is chosen, that option is chosen automatically. */
    picksOnlyOption?: boolean;
  };

/**
 * Lets the user choose one value from a list of any length. If each choice starts something, such as "Add another", keep `value`
 * at null.
 */
export function Select<Value>(props: SelectProps<Value>) {
  const { label, value, options, onCreate, isLoading, blankLabel = 'Select' } = props;
  const pick = pickHandler(props);

  const isSelected = (candidate: Value) => isSameOptionValue(candidate, value ?? null);
  const selected = options.find((option) => isSelected(option.value));
  const hasValue = value != null && value !== '';
  // If nobody knows the value's label, because its record was deleted for example, the select must not look as if nothing was chosen.
  const fallbackLabel = props.selectedLabel ?? (isLoading ? null : 'Selected');
  const selectedLabel = selected?.label ?? (hasValue ? fallbackLabel : null);

  const onlyValue =
    props.picksOnlyOption && !isLoading && options.length === 1 ? options[0]?.value : undefined;
  const pickUnlessChosen = useEffectEvent((only: Value) => hasValue || pick(only));
  useEffect(() => {
    if (onlyValue !== undefined) pickUnlessChosen(onlyValue);
  }, [onlyValue]);

  return (
    <Field {...props}>
      {(control) => (
        <SelectShell
          control={control}
          label={label}
          size={props.size}
          onOpen={props.onOpen}
          isInitiallyOpen={props.isInitiallyOpen}
          blankLabel={isLoading ? 'Loading…' : blankLabel}
          onClear={props.isClearable && hasValue ? () => pick(null) : undefined}
          display={
            selectedLabel && (
              <>
                {selected?.leading}
                <span translate={selected?.isName ? 'no' : undefined} className="truncate">
                  {selectedLabel}
                </span>
              </>
            )
          }
        >
          {({ close, initialSearch }) => (
            <OptionList
              {...props}
              initialSearch={initialSearch}
              isSelected={isSelected}
              onPick={(picked) => {
                close();
                props.onChange(picked);
                props.onCommit?.();
              }}
              onCreate={
                onCreate &&
                ((text) => {
                  close();
                  onCreate(text);
                })
              }
            />
          )}
        </SelectShell>
      )}
    </Field>
  );
}
