import { addPlan } from '@demo/domains/plans/add-plan';
import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { TemplateName } from './template-name';

async function showTemplate() {
  const piece = await startPiece();
  const row = addPlan(piece.demo.db.get('job-sites', 1), { 'is-template': true, 'template-name': 'Milling' });
  const plan = await piece.store.find('job-production-plan', row.id);
  const { unmount } = piece.show(<TemplateName plan={plan} />);

  return { ...piece, row, plan, unmount, field: screen.getByRole('textbox', { name: 'Template name' }) };
}

test('a name typed just before the editor goes away is saved', async () => {
  const { user, row, field, unmount } = await showTemplate();

  await user.type(field, ' by night');
  expect(row.text('template-name')).toBe('Milling');
  unmount();

  await waitFor(() => expect(row.text('template-name')).toBe('Milling by night'));
});

test('a blank name is not sent', async () => {
  const { user, row, plan, field } = await showTemplate();

  await user.clear(field);
  await user.tab();

  await screen.findByText(/can't be blank|required/);
  expect([plan.templateName, row.text('template-name')]).toEqual(['Milling', 'Milling']);
});
