import { fireEvent, screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { ColorHexPicker } from './color-hex-picker';

test('a retired colour is offered only while it is chosen', () => {
  const { rerender } = renderKit(<ColorHexPicker selected="#FFD700" onSelect={() => {}} />);
  expect(screen.getAllByRole('radio').at(18)).toBeChecked();

  rerender(<ColorHexPicker selected="#123456" onSelect={() => {}} />);
  expect(screen.getAllByRole('radio')).toHaveLength(18);
  expect(screen.getByRole('button', { name: 'Custom', pressed: true })).toBeVisible();
});

test('only a whole hex colour, or nothing, is passed on', () => {
  const onSelect = vi.fn();
  renderKit(<ColorHexPicker selected={null} onSelect={onSelect} />);

  for (const value of ['#12', '#123', '#1234', '123456', '']) {
    fireEvent.change(screen.getByLabelText('Custom color'), { target: { value } });
  }

  expect(onSelect.mock.calls.flat()).toEqual(['#123', null]);
});

test('a color that cannot be read stays in its field, with an error', async () => {
  const { user } = renderKit(<ColorHexPicker selected={null} onSelect={() => {}} />);

  await user.type(screen.getByLabelText('Custom color'), '1a2b3c{Tab}');
  expect(screen.getByLabelText('Custom color')).toHaveValue('1a2b3c');
  expect(screen.getByLabelText('Custom color')).toBeInvalid();
});
