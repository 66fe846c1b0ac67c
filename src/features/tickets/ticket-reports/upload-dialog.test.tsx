import { screen, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { test } from 'vitest';

test('a report is uploaded with its type, also after a refusal, and joins the list once it was read', async () => {
  const { user, demo } = await startApp({ as: 'planner', at: '/browse/branches/1/ticket-reports' });
  const upload = async (name: string, text: string) => {
    const button = await screen.findByRole('button', { name: 'Upload Report' });
    const picker = button.parentElement?.querySelector('input[type=file]');
    await user.upload(picker as HTMLInputElement, new File([text], name));
    await pickOption(user, 'Type of report', 'Asphalt Plant Log');
    await user.click(screen.getByRole('button', { name: 'Upload' }));
  };
  const rowOf = async (name: string) => within((await screen.findByText(name)).closest('li') as HTMLElement);

  demo.faults.add({ path: '/v1/ticket-report-types', status: 422, times: 1 });
  demo.faults.add({ method: 'POST', path: '/v1/ticket-reports', status: 422, detail: 'Too large', times: 1 });
  await upload('plant.csv', 'ticket_number,tons\n480105,20.5\n480106,21');
  await screen.findByText('Too large');
  await user.click(screen.getByRole('button', { name: 'Upload' }));
  const read = await rowOf('plant.csv');
  read.getByText(/^41.50 tons/);
  read.getByText('Asphalt Plant Log');

  await upload('photo.csv', '');
  (await rowOf('photo.csv')).getByText('Not read');
});
