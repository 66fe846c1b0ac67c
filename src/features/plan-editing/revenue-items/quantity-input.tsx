import type { InputProps } from '@ui/inputs/input-props';
import { NumberInput } from '@ui/inputs/number-input';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { RevenueItemForm } from './revenue-item-form';

interface Props extends InputProps<number, number | null> {
  form: RevenueItemForm;
  suffix?: ReactNode;
}

/**
 * Edits a revenue item's quantity, or its share of the bid. A blank and a 0 do not change the quantity, so this shows the typed
 * text until the user leaves the field.
 */
export const QuantityInput = observer(function QuantityInput({ form, value, onChange, ...props }: Props) {
  const [typed, setTyped] = useState<{ number: number | null; replaced: string } | null>(null);

  return (
    <NumberInput
      {...props}
      value={typed ? typed.number : value}
      onChange={(number) => {
        const replaced = typed?.replaced ?? form.quantity;

        setTyped({ number, replaced });
        form.restore(replaced);
        onChange(number);
      }}
      onCommit={() => setTyped(null)}
    />
  );
});
