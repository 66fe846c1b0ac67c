import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, test } from 'vitest';
import { LocationDialog } from './location-dialog';

test('a new location lies at its typed address, although that of the job site has its own wording', async () => {
  const { demo, show, store, user } = await startPiece();
  const row = demo.db.get('job-production-plans', 1);
  const jobSite = row.one('job-site');
  jobSite?.set({ address: 'North gate', 'is-address-formatted-address': true });
  const plan = await store.find('job-production-plan', '1', { include: 'job-site' });
  show(<LocationDialog plan={plan} onClose={() => {}} />);

  await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Staging lot');
  const address = screen.getByRole('combobox', { name: 'Address' });
  await user.clear(address);
  await user.type(address, '8240 W Quarry Road{Tab}');
  await user.click(screen.getByRole('button', { name: 'Create' }));

  const created = () => demo.db.where('job-production-plan-locations', { name: 'Staging lot' })[0];
  await waitFor(() => expect(created()?.text('address')).toMatch(/^8240 W Quarry Road/));
  expect(created()?.text('address-latitude')).not.toBe(jobSite?.text('address-latitude'));
});

test("a location that was marked on a truck's track can be renamed, although it has no address", async () => {
  const { demo, show, store, user } = await startPiece();
  const row = demo.db.add('job-production-plan-locations', {
    name: 'Silo 2',
    'job-production-plan': 1,
    'address-latitude': '41.81',
    'address-longitude': '-88.31',
  });
  const plan = await store.find('job-production-plan', '1', { include: 'job-site' });
  const location = await store.find('job-production-plan-location', row.id);
  show(<LocationDialog plan={plan} location={location} onClose={() => {}} />);

  const name = await screen.findByRole('textbox', { name: 'Name' });
  await user.clear(name);
  await user.type(name, 'Silo 3{Enter}');

  await waitFor(() => expect(row.text('name')).toBe('Silo 3'));
  expect(row.text('address-latitude')).toBe('41.81');
});
