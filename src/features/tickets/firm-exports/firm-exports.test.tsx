import { Page } from '@platform/page/page';
import { act, screen, waitFor, within } from '@testing-library/react';
import { pickOption } from '@testing/pick-option';
import { startApp } from '@testing/start-app';
import { expect, test, vi } from 'vitest';

const SUPPLIER = '/browse/branches/1/material-suppliers/1';
const EXPORTS = `${SUPPLIER}/material-transactions`;

test('a supplier’s menu has the export of its own firm only', async () => {
  const { user } = await startApp({
    as: 'supplier',
    at: SUPPLIER,
    configuration: { firmSuppliers: { pellmar: '1', estrant: '2' } },
  });
  const menu = within(await screen.findByRole('navigation', { name: 'Pages' }));
  await user.click(await menu.findByRole('button', { name: 'Reports' }));

  expect(await menu.findByRole('link', { name: 'Pellmar Ticket Export' })).toBeVisible();
  expect(menu.queryByRole('link', { name: 'Estrant Ticket Export' })).toBeNull();
  expect(menu.queryByRole('link', { name: 'Corvane Ticket Export' })).toBeNull();
});

test('Estrant’s form refuses days in the wrong order, stays open after a refusal, and starts over with its values', async () => {
  const { user, demo } = await startApp({
    as: 'supplier',
    at: `${EXPORTS}/estrant-zerith-viewpoint-export`,
    configuration: { firmSuppliers: { estrant: '1' } },
  });
  const yesterday = demo.db.calendar.day(-1);
  const generate = () => user.click(screen.getByRole('button', { name: 'Generate File' }));
  const typeLastDay = async (day: string) => {
    const field = screen.getByLabelText('Sold until');
    await user.clear(field);
    await user.type(field, day);
  };

  await pickOption(user, 'Locations', 'Batavia Quarry');
  await user.keyboard('{Escape}');
  await typeLastDay('2020-01-02');
  await generate();
  await screen.findAllByText('The last day must not be before the first');

  await typeLastDay(yesterday);
  demo.faults.add({ method: 'POST', status: 422, detail: 'Closed for the month', times: 1 });
  await generate();
  await screen.findByText(/Closed for the month/);
  await generate();

  // Compares the text of the whole page, because a long file name may be split into several elements.
  await waitFor(() =>
    expect(screen.getByRole('main')).toHaveTextContent(
      `zerith-viewpoint-export-${yesterday}-${yesterday}-3.csv`,
    ),
  );
  await user.click(screen.getByRole('button', { name: 'New Export' }));
  expect(await screen.findByRole('combobox', { name: /Locations/ })).toHaveTextContent('Batavia Quarry');
});

test('Corvane’s file is asked for five times, five seconds apart, and again when the user says so', async () => {
  const { user, app, demo, networkIdle } = await startApp({
    as: 'supplier',
    at: `${EXPORTS}/corvane-export`,
    configuration: { firmSuppliers: { corvane: '1' } },
  });
  const download = vi.spyOn(app.use(Page), 'download').mockResolvedValue();
  const looks = () =>
    demo.requests.filter(
      ({ method, address }) => method === 'GET' && /corvane-outbound.*created-by/.test(address),
    );

  await user.click(await screen.findByRole('radio', { name: 'Outbound' }));
  const recipients = screen.getByLabelText(/Recipients/);
  expect(recipients).toHaveValue('tickets@corvane.example.com, scales@corvane.example.com');
  await user.type(recipients, ' and me');
  await user.click(screen.getByRole('button', { name: 'Generate and E-Mail File' }));
  await screen.findAllByText('Separate the e-mail addresses by commas');
  await user.clear(recipients);

  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  await user.click(screen.getByRole('button', { name: 'Generate File' }));
  await screen.findByText('The file is being written.');

  const pass = async () => {
    await act(() => vi.advanceTimersByTimeAsync(5000));
    await act(networkIdle);
  };
  for (const passes of [1, 2, 3, 4, 5, 5]) {
    await pass();
    expect(looks()).toHaveLength(passes);
  }

  await user.click(await screen.findByRole('button', { name: 'Look Again' }));
  demo.finishWork();
  await pass();
  await user.click(await screen.findByRole('button', { name: 'Download' }));
  await waitFor(() => expect(download).toHaveBeenCalled());
  expect(await download.mock.calls[0]?.[0].text()).toMatch(/^Ticket,Tons/);
});

test('Corvane’s file is created although its usual recipients could not be loaded', async () => {
  const { user, demo } = await startApp({
    as: 'supplier',
    at: `${EXPORTS}/corvane-export`,
    configuration: { firmSuppliers: { corvane: '1' } },
    prepare({ faults }) {
      faults.add({ method: 'GET', path: /corvane-inbound/, status: 422, detail: 'No list today' });
    },
  });

  await screen.findByText(/No list today/);
  await user.type(screen.getByLabelText(/Recipients/), 'scales@corvane.example.com');
  await user.click(screen.getByRole('button', { name: 'Generate and E-Mail File' }));

  await screen.findByText('The file is being written.');
  const [created] = demo.db.all('corvane-inbound-material-transaction-exports');
  expect(created?.text('to-addresses')).toBe('scales@corvane.example.com');
});

test('a quick user’s Corvane file still goes to the usual recipients', async () => {
  const { user, demo, visit } = await startApp({
    as: 'supplier',
    configuration: { firmSuppliers: { corvane: '1' } },
  });
  const release = demo.faults.hold({ method: 'GET', path: /corvane-inbound/ });
  await visit(`${EXPORTS}/corvane-export`);
  await user.click(await screen.findByRole('button', { name: 'Generate and E-Mail File' }));
  release();

  await screen.findByText('The file is being written.');
  const [created] = demo.db.all('corvane-inbound-material-transaction-exports');
  expect(created?.text('to-addresses')).toBe('tickets@corvane.example.com, scales@corvane.example.com');
});
