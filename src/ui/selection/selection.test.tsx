import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { RowSelection } from './row-selection';
import { SelectAllBox } from './select-all-box';
import { SelectBox } from './select-box';

test('all are those on show, and what a filter hides is neither counted nor dropped', async () => {
  const selection = new RowSelection<string>();
  const rows = (items: string[]) => (
    <>
      <SelectAllBox selection={selection} items={items} />
      {items.map((item) => (
        <SelectBox key={item} selection={selection} item={item} name={item} />
      ))}
    </>
  );
  const { user, rerender } = renderKit(rows(['elm', 'oak', 'ash']));

  await user.click(screen.getByRole('checkbox', { name: 'Select elm' }));
  expect(screen.getByRole('checkbox', { name: '1 selected' })).toBePartiallyChecked();

  rerender(rows(['oak', 'ash']));
  await user.click(screen.getByRole('checkbox', { name: 'Select all' }));
  expect(screen.getByRole('checkbox', { name: '2 selected' })).toBeChecked();

  await user.click(screen.getByRole('checkbox', { name: '2 selected' }));
  expect([selection.among(['oak', 'ash']), selection.has('elm')]).toEqual([[], true]);
});
