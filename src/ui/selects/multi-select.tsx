import { compact } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { isSameOptionValue, type Option } from './option';
import { OptionList } from './option-list';
import type { SelectLook } from './select';
import { SelectShell } from './select-shell';
import { toggleSelection } from './toggle-selection';

export interface MultiSelectProps<Value> extends InputProps<readonly Value[], NoInfer<Value>[]>, SelectLook {
  options: readonly Option<Value>[];
  showSelectControls?: boolean;
  /** The most values that can be chosen. If the user chooses another one, the oldest choice is dropped. */
  maxSelected?: number;
}

const NAMED_CHOICES = 3;

/** Several values out of a list of any length. It reports each change, and commits when the list closes. */
export function MultiSelect<Value>(props: MultiSelectProps<Value>) {
  const { label, options, onChange, onCommit, maxSelected, showSelectControls = true } = props;
  const selected = props.value ?? [];

  const chosen = compact(
    selected
      .slice(0, NAMED_CHOICES)
      .map((value) => options.find((option) => isSameOptionValue(option.value, value))),
  );
  const names = chosen.map(({ label }) => label);
  if (names.length > 0 && selected.length > NAMED_CHOICES) names.push('…');

  function selectAll(shown: readonly Option<Value>[]) {
    const offered = shown.filter((option) => !option.isDisabled).map((option) => option.value);
    onChange([...new Set([...selected, ...offered])]);
  }

  function clear() {
    onChange([]);
    onCommit?.();
  }

  const selectControls = (shown: readonly Option<Value>[]) => (
    <div className="flex shrink-0 items-center gap-1 border-t border-line py-1 pr-1 pl-3">
      <span className="flex-1 text-xs text-ink-subtle tabular-nums">{selected.length} selected</span>
      {!maxSelected && (
        <Btn size="sm" variant="ghost" onClick={() => selectAll(shown)}>
          Select all
        </Btn>
      )}
      <Btn size="sm" variant="ghost" onClick={() => onChange([])}>
        Select none
      </Btn>
    </div>
  );

  return (
    <Field {...props}>
      {(control) => (
        <SelectShell
          control={control}
          label={label}
          size={props.size}
          onOpen={props.onOpen}
          isInitiallyOpen={props.isInitiallyOpen}
          blankLabel={props.isLoading ? 'Loading…' : (props.blankLabel ?? 'Select')}
          onClear={selected.length > 0 ? clear : undefined}
          onClose={onCommit}
          display={
            selected.length > 0 && (
              <>
                <span translate={chosen.some(({ isName }) => isName) ? 'no' : undefined} className="truncate">
                  {names.join(', ') || 'Selected'}
                </span>
                {selected.length > 1 && (
                  <span className="shrink-0 rounded-full bg-hover px-1.5 text-xs font-medium tabular-nums">
                    {selected.length}
                  </span>
                )}
              </>
            )
          }
        >
          {({ initialSearch }) => (
            <OptionList
              {...props}
              isMultiple
              initialSearch={initialSearch}
              isSelected={(value) => selected.some((each) => isSameOptionValue(each, value))}
              onPick={(value) => onChange(toggleSelection(selected, value, maxSelected))}
              footer={showSelectControls ? selectControls : undefined}
            />
          )}
        </SelectShell>
      )}
    </Field>
  );
}
