import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test } from 'vitest';
import { ExplicitCoordinates } from './explicit-coordinates';

test('typed coordinates are stored, stay when the device has no position, and go when the text does', async () => {
  const { show, user, plan, row } = await startWithPlan();
  const stored = () =>
    ['latitude', 'longitude'].map((part) => row.get(`explicit-crew-requirement-outbound-${part}`));
  show(<ExplicitCoordinates plan={plan} />);

  await user.click(screen.getByRole('button', { name: 'Inbound and outbound coordinates' }));
  const field = await screen.findByRole('textbox', { name: 'Outbound coordinates' });
  await user.type(field, '41.9, -87.6{Enter}');
  await waitFor(() => expect(stored()).toEqual(['41.9', '-87.6']));

  await user.click(screen.getByRole('button', { name: /Use Current Location\s*for Outbound/ }));
  await screen.findByText('Not able to obtain your current location.');
  expect(field).toHaveValue('41.9,-87.6');

  await user.clear(field);
  await user.tab();
  await waitFor(() => expect(stored()).toEqual([null, null]));
});
