import { screen, waitFor } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startWithPlan } from '@testing/start-with-plan';
import { expect, test, vi } from 'vitest';
import { InlinePlanForm } from './inline-plan-form';

test('a saved plan takes what was changed, and its start site follows its job site', async () => {
  const { show, user, demo, row } = await startWithPlan();
  row.set({ 'start-site': 'JobSite|1' });
  const otherSite = demo.db.add('job-sites', {
    name: 'Quarry Lane',
    customer: row.one('customer'),
    'is-active': true,
  });
  const [material] = row.many('job-production-plan-material-types');
  const afterSave = vi.fn<() => void>();

  show(
    <InlinePlanForm
      planId={row.id}
      beforeSave={(form) => (form.notes = 'From the board')}
      afterSave={afterSave}
      onCancel={() => {}}
    />,
  );
  await user.type(await screen.findByRole('textbox', { name: 'Quantity' }), '{Control>}a{/Control}55');
  await pickOption(user, 'Job site', /Quarry Lane/);
  expect(material?.get('quantity')).not.toBe(55);

  await user.click(screen.getByRole('button', { name: 'Save' }));
  await waitFor(() => expect(afterSave).toHaveBeenCalledOnce());

  expect(row.many('job-production-plan-material-types').map((each) => each.get('quantity'))).toEqual([55]);
  expect(row.many('job-production-plan-material-sites')).toHaveLength(1);
  expect([row.one('start-site')?.reference, row.text('notes')]).toEqual([
    otherSite.reference,
    'From the board',
  ]);
});
