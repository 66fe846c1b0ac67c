import { NAMED_COLORS, HEX_PATTERN } from '@lib/colors/named-colors';
import { capitalize } from '@lib/text/casing';
import { useRef } from 'react';
import { Radio, RadioGroup } from 'react-aria-components';
import { Btn } from '../buttons/btn';
import { Icon } from '../icons/icon';
import { TextInput } from '../inputs/text-input';
import { useHeldText } from '../inputs/use-held-text';
import { cn } from '../theme/cn';

/** Returns the colours to choose from. A retired colour is offered only if the record has it already. */
function colorOptionsFor(selected: string | null | undefined) {
  return [
    ...NAMED_COLORS.filter(({ isArchived }) => !isArchived),
    ...NAMED_COLORS.filter(({ isArchived, value }) => isArchived && value === selected),
  ];
}

interface ColorHexPickerProps {
  'aria-label'?: string;
  selected: string | null | undefined;
  onSelect: (hex: string | null) => void;
}

export function ColorHexPicker({ 'aria-label': label = 'Color', selected, onSelect }: ColorHexPickerProps) {
  const colorOptions = colorOptionsFor(selected);
  const custom = selected && !colorOptions.some(({ value }) => value === selected) ? selected : '';

  const input = useRef<HTMLInputElement>(null);
  const held = useHeldText({ label: 'Custom color', value: selected });

  function type(text: string) {
    const isReadable = text === '' || HEX_PATTERN.test(text);
    held.hold(text, isReadable ? undefined : 'Enter a color such as #1a2b3c');

    if (isReadable) onSelect(text || null);
  }

  function startCustom() {
    onSelect(null);
    input.current?.focus();
  }

  return (
    <div className="grid gap-3">
      <RadioGroup
        aria-label={label}
        orientation="horizontal"
        value={selected ?? null}
        onChange={onSelect}
        className="flex flex-wrap gap-1.5"
      >
        {colorOptions.map(({ label: name, value }) => (
          <Radio
            key={value}
            value={value}
            aria-label={capitalize(name)}
            style={{ backgroundColor: value }}
            className="group relative grid size-control-sm cursor-pointer place-items-center rounded-full inset-ring inset-ring-ink/15 data-focus-visible:focus-ring"
          >
            <Icon
              name="check"
              className="hidden rounded-full bg-white p-0.5 text-black group-data-selected:block"
            />
          </Radio>
        ))}
      </RadioGroup>

      <div className="flex items-center gap-2">
        <Btn aria-pressed={Boolean(custom)} tone={custom ? 'accent' : undefined} onClick={startCustom}>
          <span
            style={{ backgroundColor: custom }}
            className={cn('size-3.5 rounded-full', !custom && 'border border-dashed border-ink-subtle')}
          />
          Custom
        </Btn>
        <div className="w-28">
          <TextInput
            label="Custom color"
            isLabelHidden
            placeholder="#1a2b3c"
            input={{ ref: input, maxLength: 7 }}
            error={held.error}
            value={held.text ?? custom}
            onChange={type}
            onCommit={() => held.finish()}
          />
        </div>
      </div>
    </div>
  );
}
