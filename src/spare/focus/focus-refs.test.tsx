import { fireEvent, render, screen } from '@testing-library/react';
import { freezeTime } from '@testing/platform-app';
import { expect, test, vi } from 'vitest';
import { autofocus, focusAndSelect, selectOnClick } from './focus-refs';

const selection = (input: HTMLElement) =>
  input instanceof HTMLInputElement && [input.selectionStart, input.selectionEnd];

test('an input takes the focus, and once it has it, its text is selected', () => {
  freezeTime();
  render(
    <>
      <input aria-label="Name" ref={autofocus} />
      <input aria-label="Tons" defaultValue="420" ref={focusAndSelect} />
    </>,
  );
  const tons = screen.getByLabelText('Tons');
  expect(tons).toHaveFocus();

  vi.runOnlyPendingTimers();
  expect(selection(tons)).toEqual([0, 3]);
});

test('a click selects the whole text', () => {
  render(<input aria-label="Link" defaultValue="app.test/u/7" ref={selectOnClick} />);
  const link = screen.getByLabelText('Link');

  fireEvent.click(link);
  expect(selection(link)).toEqual([0, 12]);
});
