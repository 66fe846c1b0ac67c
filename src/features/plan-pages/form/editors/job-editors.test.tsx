import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { RawJobNumberEditor } from './job-editors';

it('stores the job numbers of tickets without the blanks and repeats of a typed list', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  show(<RawJobNumberEditor plan={await store.find('job-production-plan', '1')} />);

  await user.clear(screen.getByRole('textbox'));
  await user.type(screen.getByRole('textbox'), 'A12, B 7 ,, A12,{Enter}');

  await waitFor(() => expect(demo.db.get('job-production-plans', 1).text('raw-job-number')).toBe('A12,B 7'));
  expect(screen.getByRole('textbox')).toHaveValue('A12,B 7');
});
