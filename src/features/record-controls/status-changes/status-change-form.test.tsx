import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { StatusChangeForm } from './status-change-form';

test('a change that needs a comment waits for one', async () => {
  const submit = vi.fn<(values: object) => void>();
  const { user } = renderKit(
    <StatusChangeForm action="Reject" requiresComment submit={submit} onClose={() => {}} />,
  );
  const send = () => user.click(screen.getByRole('button', { name: 'Reject' }));

  await send();
  expect(submit).not.toHaveBeenCalled();

  await user.type(screen.getByRole('textbox'), 'No trucks ');
  await send();
  expect(submit).toHaveBeenCalledExactlyOnceWith({
    comment: 'No trucks',
    reasonId: null,
    isCheckWaived: false,
  });
});
