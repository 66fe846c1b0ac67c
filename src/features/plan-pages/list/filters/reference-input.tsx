import { Btn } from '@ui/buttons/btn';
import type { FilterInputProps } from '@ui/filters/filter';
import { TextInput } from '@ui/inputs/text-input';
import { PopoverPanel } from '@ui/overlays/popover-panel';
import { useState } from 'react';
import { type ReferencePair, referencePairOf, referenceText } from './reference-pair';

/** Searches for one key and value of the plans' reference data. */
export function ReferenceInput({ label, value, onChange }: FilterInputProps) {
  const pair = referencePairOf(value);
  const summary = pair ? `${pair.key}: ${pair.value}` : 'Any';

  return (
    <PopoverPanel
      aria-label={label}
      trigger={
        <Btn
          iconEnd="chevron-down"
          aria-label={`${label}: ${summary}`}
          className="w-full justify-between font-normal"
        >
          {summary}
        </Btn>
      }
    >
      {(close) => (
        <PairForm
          initial={pair ?? { key: '', value: '' }}
          onApply={(typed) => {
            onChange(referenceText(typed));
            close();
          }}
        />
      )}
    </PopoverPanel>
  );
}

function PairForm({ initial, onApply }: { initial: ReferencePair; onApply: (pair: ReferencePair) => void }) {
  const [pair, setPair] = useState(initial);

  return (
    <form
      className="grid w-60 gap-3"
      onSubmit={(event) => {
        event.preventDefault();
        onApply(pair);
      }}
    >
      <TextInput label="Key" takesFocus value={pair.key} onChange={(key) => setPair({ ...pair, key })} />
      <TextInput label="Value" value={pair.value} onChange={(value) => setPair({ ...pair, value })} />
      <Btn type="submit" variant="primary">
        Apply
      </Btn>
    </form>
  );
}
