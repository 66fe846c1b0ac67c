import { minutesBetween } from '@lib/dates/instant';
import { screen, waitFor } from '@testing-library/react';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test, vi } from 'vitest';
import { CrewRequirementDialog } from './crew-requirement-dialog';

test('a crew that is called to a night job after midnight comes that night', async () => {
  const { row, plan, demo, show, user } = await startWithPlan();
  row.set({ 'start-time': '20:00', 'explicit-job-site-start-time': '20:00' });
  await plan.reload();
  const position = demo.db.add('labor-requirements', {
    'job-production-plan': row,
    'resource-classification': demo.db.where('labor-classifications', { name: 'Laborer' })[0],
  });
  const endings = { afterSave: vi.fn<() => void>(), onClose: vi.fn<() => void>() };

  show(<CrewRequirementDialog plan={plan} resourceType="labor" requirementId={position.id} {...endings} />);
  await user.type(await screen.findByRole('textbox', { name: 'Start: time' }), '1:30a{Tab}');
  await user.click(screen.getByRole('button', { name: 'Update' }));

  await waitFor(() => expect(endings.onClose).toHaveBeenCalledOnce());
  expect(minutesBetween(row.text('start-at'), position.text('start-at'))).toBe(5.5 * 60);
});
