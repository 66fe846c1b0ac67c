import { screen, waitFor } from '@testing-library/react';
import { startPiece } from '@testing/start-piece';
import { expect, it } from 'vitest';
import { SummaryRequestDialog } from './summary-request-dialog';

it('sends a summary to recipients as a mail program copies them, and to nothing but addresses', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  demo.db.get('customers', 1).set({ 'send-lineup-summaries-to': 'office@example.com' });
  await store.find('lineup-view-only.customer', '1');
  const window = { startAtMin: new Date(2030, 0, 2), startAtMax: new Date(2030, 0, 3) };
  show(<SummaryRequestDialog level={{ type: 'customer', id: '1' }} window={window} onClose={() => {}} />);
  const to = await screen.findByLabelText('To');
  screen.getByText(/usual recipients: office@example\.com\.$/);

  await user.type(to, 'Ann Lee <ann@lee.com>; bob@lee.com, Poe, Di <di@lee.com>, Carl{Enter}');
  await screen.findByText('Separate the e-mail addresses by commas');
  expect(demo.db.all('lineup-summary-requests')).toEqual([]);

  await user.type(to, '{Backspace>6/}{Enter}');
  await waitFor(() =>
    expect(demo.db.all('lineup-summary-requests')[0]?.get('email-to')).toEqual([
      'ann@lee.com',
      'bob@lee.com',
      'di@lee.com',
    ]),
  );
});

it('needs an address if the customer has no usual recipients, because nobody would get the summary', async () => {
  const { user, demo, store, show } = await startPiece({ as: 'planner' });
  demo.db.get('customers', 1).set({ 'send-lineup-summaries-to': null });
  await store.find('lineup-view-only.customer', '1');
  const window = { startAtMin: new Date(2030, 0, 2), startAtMax: new Date(2030, 0, 3) };
  show(<SummaryRequestDialog level={{ type: 'customer', id: '1' }} window={window} onClose={() => {}} />);

  await user.click(screen.getByRole('button', { name: 'Send' }));
  await screen.findAllByText('Enter an address. The customer has no usual recipients.');
  expect(demo.db.all('lineup-summary-requests')).toEqual([]);

  await user.type(screen.getByLabelText(/^To/), 'ann@lee.com{Enter}');
  await waitFor(() => expect(demo.db.all('lineup-summary-requests')).toHaveLength(1));
});
