import { act, fireEvent, screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test } from 'vitest';
import { Confirm } from './confirm';

test('questions are put in turn, and one whose asker is cancelled is withdrawn', async () => {
  const confirm = renderKit(null).app.use(Confirm);
  const [first, second, third] = ['First?', 'Second?', 'Third?'].map((title) => confirm.ask({ title }));

  await screen.findByRole('alertdialog', { name: 'First?' });
  act(() => first?.cancel());

  await screen.findByRole('alertdialog', { name: 'Second?' });
  fireEvent.click(screen.getByText('Yes'));

  fireEvent.keyDown(await screen.findByRole('alertdialog', { name: 'Third?' }), { key: 'Escape' });

  expect([await second, await third]).toEqual([true, false]);
});
