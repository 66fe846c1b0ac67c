import { range } from '@lib/lists/range';
import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { Btn } from '@ui/buttons/btn';
import { TextInput } from '@ui/inputs/text-input';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';

function Lines() {
  const [count, setCount] = useState(1);

  return (
    <>
      {range(1, count).map((line) => (
        <TextInput key={line} label={`Line ${line}`} value="" onChange={() => {}} />
      ))}
      <Btn icon="plus" onClick={() => setCount(count + 1)}>
        Add Line
      </Btn>
    </>
  );
}

test.each([
  ['fine', true],
  ['coarse', false],
])(
  'whoever adds a line goes on in it, but a phone brings up no keyboard (pointer: %s)',
  async (pointer, leads) => {
    vi.spyOn(window, 'matchMedia').mockImplementation(
      (query) =>
        ({ matches: query === `(pointer: ${pointer})`, addEventListener() {} }) as unknown as MediaQueryList,
    );
    const { user } = renderKit(<Lines />);

    await user.click(screen.getByRole('button', { name: 'Add Line' }));
    expect(screen.getByRole('textbox', { name: 'Line 2' }) === document.activeElement).toBe(leads);
  },
);

test('a button that gives way to a field leads into it', async () => {
  function Name() {
    const [isEditing, setIsEditing] = useState(false);
    if (!isEditing) return <Btn onClick={() => setIsEditing(true)}>Edit</Btn>;

    return <TextInput label="Name" value="" onChange={() => {}} />;
  }
  const { user } = renderKit(<Name />);

  await user.click(screen.getByRole('button', { name: 'Edit' }));
  expect(screen.getByRole('textbox', { name: 'Name' })).toHaveFocus();
});
