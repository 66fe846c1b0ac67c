import { screen } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { expect, test, vi } from 'vitest';
import { StatusChangeForm } from './status-change-form';

const OPTIONS = [
  { value: 'accepted', label: 'Accept' },
  { value: 'rejected', label: 'Reject', requiresComment: true },
];

test('a change needs a status, and a comment where that status asks for one', async () => {
  const submit = vi.fn<(status: string, comment: string | null) => void>();
  const { user } = renderKit(<StatusChangeForm options={OPTIONS} submit={submit} />);
  const send = () => user.click(screen.getByRole('button', { name: 'Change Status' }));

  await send();
  await user.click(screen.getByRole('radio', { name: 'Reject' }));
  await send();
  expect(submit).not.toHaveBeenCalled();

  await user.type(screen.getByRole('textbox'), 'No trucks ');
  await send();
  expect(submit).toHaveBeenCalledExactlyOnceWith('rejected', 'No trucks');
});
