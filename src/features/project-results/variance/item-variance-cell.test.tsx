import { render } from '@testing-library/react';
import { expect, test } from 'vitest';
import { ItemVarianceCell } from './item-variance-cell';

test('a price of less than a dollar shows what is multiplied, and how it differs', () => {
  const { container } = render(
    <ItemVarianceCell
      index={0}
      item={{
        name: 'Milling',
        base: { quantity: 10_000, pricePerUnit: 1 },
        sets: [{ quantity: 10_000, pricePerUnit: 0.85 }],
        pricePerUnitImpacts: [-1500],
        quantityImpacts: [0],
      }}
    />,
  );

  expect(container.textContent).toBe('10,000x0.85-0.15=$8,500-1,500-$1,500');
});
