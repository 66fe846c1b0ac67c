import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { textAreaRow } from './attribute-rows';

test('Enter breaks the line, Shift+Enter saves, and emptied notes are stored as none', async () => {
  const { show, user, plan, row } = await startWithPlan();
  const { Editor } = textAreaRow('Instructions', 'notes');
  show(<Editor plan={plan} />);
  const field = screen.getByRole('textbox', { name: 'Notes' });

  await user.clear(field);
  await user.keyboard('Cones{Enter}Signs{Shift>}{Enter}{/Shift}');
  await waitFor(() => expect(row.get('notes')).toBe('Cones\nSigns'));

  await user.clear(field);
  await user.tab();
  await waitFor(() => expect(row.get('notes')).toBeNull());
});
