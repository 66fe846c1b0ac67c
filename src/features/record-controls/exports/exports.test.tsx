import { addLiveTicket } from '@demo/domains/tickets/add-live-ticket';
import { Page } from '@platform/page/page';
import { PellmarZerithViewpointTicketExportMetadata } from '@records/ticket-exports/export-metadata';
import { act, screen, waitFor, within } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { startApp } from '@testing/start-app';
import { startPiece } from '@testing/start-piece';
import { startServices } from '@testing/start-services';
import { expect, test, vi } from 'vitest';
import { OrganizationFormatterForm } from '../formatters/organization-formatter-form';
import { Exports } from './exports';
import { downloadFile, listedFields, setResourceIds } from './formatted-file';

const BRANCH = '/browse/branches/1';
const EXPORTS = `${BRANCH}/material-transactions/formatted-exports`;

test('a formatter needs a description, is sent without a library flag, and is then listed among the branch’s own', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: `${BRANCH}/organization-formatters?selectedFormatterType=TimeSheetsExportFormatter`,
  });
  await screen.findByText('Payroll CSV');

  await user.click(screen.getByRole('button', { name: 'New Formatter' }));
  await user.click(await screen.findByRole('button', { name: 'Create' }));
  await screen.findAllByText(/Must be present/);

  await user.type(screen.getByRole('textbox', { name: /Description/ }), 'Union Hours');
  await user.click(screen.getByRole('button', { name: 'Create' }));
  await screen.findByRole('button', { name: 'Union Hours' });

  const [saved] = demo.db.where('organization-formatters', { description: 'Union Hours' });
  expect(saved?.stored['is-library'] ?? null).toBeNull();
  expect(saved?.text('formatter-type')).toBe('TimeSheetsExportFormatter');
  expect(saved?.text('formatter-function')).toMatch(/^function format\(line_items\) \n\{ \n\treturn/);
});

test('a branch is not offered the formatter of a customer with the same id', async () => {
  const { store, visit } = await startApp({
    as: 'planner',
    at: '/browse',
    prepare: ({ db }) =>
      db.add('organization-formatters', {
        id: 901,
        organization: 'Customer|1',
        description: 'Own Payroll',
        'formatter-type': 'TimeSheetsExportFormatter',
        status: 'active',
      }),
  });
  await store.find('organization-formatter', '901', { include: 'organization' });

  await visit(`${BRANCH}/organization-formatters?selectedFormatterType=TimeSheetsExportFormatter`);
  await screen.findByText('Payroll CSV');
  expect(screen.queryByText('Own Payroll')).toBeNull();
});

test('a new export offers the formatters of the library, too, but not code that makes no file', async () => {
  await startApp({
    as: 'planner',
    at: EXPORTS,
    prepare({ db }) {
      for (const [description, code] of [
        ['Shared CSV', 'function format(line_items) {}'],
        ['Rounding', 'function round() {}'],
      ])
        db.add('organization-formatters', {
          description,
          'formatter-function': code,
          'formatter-type': 'MaterialTransactionsExportFormatter',
          'is-library': true,
          organization: 'Broker|1',
          status: 'active',
        });
    },
  });

  await screen.findByRole('radio', { name: 'Shared CSV' });
  expect(screen.queryByRole('radio', { name: 'Rounding' })).toBeNull();
});

test('a formatter needs the function that the server calls, but an old one without it can be switched off', async () => {
  const { app, store } = await startServices();
  const formOf = (isLibrary: boolean) =>
    new OrganizationFormatterForm(app, {
      formatter: store.create('organization-formatter', {
        description: 'Rounding',
        formatterFunction: 'function round() {}',
        isLibrary,
      }),
      organization: store.create('broker'),
      formatterType: 'TimeSheetsExportFormatter',
    });

  const library = formOf(true);
  expect(library.validations.isValid).toBe(true);
  library.isLibrary = false;
  expect(library.validations.messages).toEqual(['Must define a function named format']);

  const old = formOf(false);
  old.status = 'inactive';
  expect(old.validations.isValid).toBe(true);
});

test.each([EXPORTS, `${BRANCH}/organization-formatters`])("%s is for the branch's own people", async (at) => {
  const { router } = await startApp({ as: 'customer', at });

  await screen.findByText(/do not have permission/);
  await waitFor(() => expect(router.current?.path).toBe('/browse'));
});

test('only a processed export downloads, under a default name if it has none; a failed one says why', async () => {
  const { user, app } = await startApp({
    as: 'planner',
    at: EXPORTS,
    prepare({ db }) {
      for (const file of db.all('material-transactions-exports'))
        file.set({ body: '<b>secret</b>', 'file-name': null, 'mime-type': null });
    },
  });
  const download = vi.spyOn(app.use(Page), 'download').mockResolvedValue();

  await screen.findByText(/No cost code for this job/);
  await user.click(screen.getByRole('button', { name: 'Download' }));
  await waitFor(() => expect(download).toHaveBeenCalled());

  const [content, name] = download.mock.calls[0] ?? [];
  expect([await content?.text(), content?.type, name]).toEqual([
    '<b>secret</b>',
    'text/plain;charset=utf-8',
    'material-transactions-export.csv',
  ]);
  expect(document.body.textContent).not.toContain('secret');
});

test('an export that was made in this session downloads with its text, although only its list has been loaded since', async () => {
  const { app, store, demo } = await startServices({ as: 'planner' });
  const download = vi.spyOn(app.use(Page), 'download').mockResolvedValue();
  const [formatter] = demo.db.where('organization-formatters', { description: 'Scale House CSV' });
  const created = store.create('material-transactions-export', { organizationFormatterId: formatter?.id });
  setResourceIds(created, ['1']);
  await created.save();

  demo.finishWork();
  await created.reload(listedFields('material-transactions-export'));
  await downloadFile(created);

  const text = demo.db.get('material-transactions-exports', created.id).text('body');
  expect(text).toContain('Ticket');
  expect(await download.mock.lastCall?.[0].text()).toBe(text);
});

test('neither the list nor a new export asks for more than it shows', async () => {
  const { demo, networkIdle } = await startApp({ as: 'planner', at: EXPORTS });
  await screen.findByText(/accepted ticket/);
  await networkIdle();

  const fieldsOf = (type: string) => {
    const ofType = demo.requests.map(({ address }) => decodeURIComponent(address).split(`/v1/${type}?`)[1]);
    return new Set(
      ofType.flatMap((query) => (query ? (/fields\[.*?\]=([^&]*)/.exec(query)?.[1] ?? 'all') : [])),
    );
  };

  expect(fieldsOf('material-transactions')).toEqual(new Set(['id']));
  expect([...fieldsOf('material-transactions-exports')]).toEqual([expect.not.stringContaining('body')]);
});

test('a new export leaves out tickets that were voided after they were accepted', async () => {
  await startApp({
    as: 'planner',
    at: EXPORTS,
    prepare({ db }) {
      for (const ticket of db.where('material-transactions', { status: 'accepted' }))
        ticket.set({ status: 'rejected' });
      for (const isVoided of [true, false]) addLiveTicket(db, 'accepted', { 'is-voided': isVoided });
    },
  });

  await screen.findByText('1 accepted ticket');
});

test('an export has the tickets that were accepted since its page was opened, also if there were none', async () => {
  const { user, demo } = await startApp({
    as: 'planner',
    at: EXPORTS,
    prepare({ db }) {
      for (const ticket of db.where('material-transactions', { status: 'accepted' }))
        ticket.set({ status: 'rejected' });
    },
  });
  await screen.findByText('0 accepted tickets');
  const late = addLiveTicket(demo.db, 'accepted');
  const exportedTickets = () =>
    demo.db.all('material-transactions-exports').flatMap((row) => row.many('material-transactions'));

  await user.click(screen.getByRole('radio', { name: 'Scale House CSV' }));
  await user.click(screen.getByRole('button', { name: 'Create Scale House CSV' }));
  await waitFor(() => expect(exportedTickets()).toContain(late));
});

test("a day's second file can leave out the tickets of its first, so that they are not billed twice", async () => {
  const { app, user, demo } = await startApp({ as: 'planner', at: EXPORTS });
  const files = () => demo.db.all('material-transactions-exports');
  const fileCount = files().length;
  const create = () => user.click(screen.getByRole('button', { name: 'Create Scale House CSV' }));

  await user.click(await screen.findByRole('radio', { name: 'Scale House CSV' }));
  await create();
  await waitFor(() => expect(files()).toHaveLength(fileCount + 1));
  await user.click(screen.getByRole('checkbox', { name: /^Leave out/ }));
  await create();
  await waitFor(() =>
    expect(flashTexts(app)).toContain('All of these tickets are in a file of this format already.'),
  );

  const late = addLiveTicket(demo.db, 'accepted');
  // A file of another format is for another system, so its tickets are not left out.
  demo.db.add('material-transactions-exports', {
    organization: 'Broker|1',
    status: 'processed',
    'material-transactions': [late],
    'organization-formatter': demo.db.add('organization-formatters', { organization: 'Broker|1' }),
  });
  await create();
  await waitFor(() => expect(files()).toHaveLength(fileCount + 3));
  expect(files().at(-1)?.many('material-transactions')).toEqual([late]);
});

test.each([
  ['24-100', /^Export successful: 24-100 /, 'Sent to Accounting'],
  [null, /^Export error: .* has no job number$/, 'Send to Accounting'],
])(
  'project actuals with the job number %s are handed on, and the outcome is told',
  async (number, notice, label) => {
    const { user, demo, show } = await startPiece({ as: 'planner' });
    const plan = demo.db.get('job-production-plans', 1).set({ 'job-number': number });
    demo.db.add('project-actuals-exports', {
      organization: 'Broker|1',
      status: 'processed',
      'job-production-plans': [plan],
    });

    show(<Exports brokerId="1" modelName="project-actuals-export" resourceIds={['1']} />);
    const row = await screen.findByRole('listitem');
    await user.click(within(row).getByRole('button', { name: 'Send to Accounting' }));

    await screen.findByText(notice);
    await waitFor(() => within(row).getByRole('button', { name: label }));
    expect(demo.requests.some(({ address }) => address.includes('filter[jobProductionPlans]=1'))).toBe(true);
  },
);

test('project actuals count as sent although their list is left before the response', async () => {
  const { user, demo, show } = await startPiece({ as: 'planner' });
  const plan = demo.db.get('job-production-plans', 1).set({ 'job-number': '24-100' });
  demo.db.add('project-actuals-exports', {
    organization: 'Broker|1',
    status: 'processed',
    'job-production-plans': [plan],
  });
  const release = demo.faults.hold({ method: 'POST', path: '/v1/organization-project-actuals-exports' });
  const list = <Exports brokerId="1" modelName="project-actuals-export" resourceIds={['1']} />;

  const { unmount } = show(list);
  await user.click(await screen.findByRole('button', { name: 'Send to Accounting' }));
  unmount();
  release();

  show(list);
  await screen.findByRole('button', { name: 'Sent to Accounting' });
});

test('a new file comes into view, although the list of files is far below the button', async () => {
  const { user } = await startApp({ as: 'planner', at: `${BRANCH}/time-sheets?startDate=2026-06-03` });
  await user.click(await screen.findByRole('tab', { name: 'Export' }));
  await user.click(await screen.findByRole('button', { name: 'Select All' }));
  const scrolled = vi.spyOn(Element.prototype, 'scrollIntoView');

  await user.click(screen.getByRole('button', { name: 'Create Payroll CSV' }));
  const file = await screen.findByText('Processing');
  expect(scrolled.mock.contexts.some((place) => (place as Element).contains(file))).toBe(true);
});

test('a file that stays in processing is asked for seven times, and then the user is told', async () => {
  const { demo, show, networkIdle } = await startPiece({ as: 'planner' });
  const stuck = demo.db.add('time-sheets-exports', { organization: 'Broker|1', status: 'processing' });
  const reloads = () =>
    demo.requests.filter(({ address }) => address.includes(`/time-sheets-exports/${stuck.id}`));

  vi.useFakeTimers({ shouldAdvanceTime: true, toFake: ['setTimeout', 'clearTimeout'] });
  show(<Exports brokerId="1" modelName="time-sheets-export" />);

  for (const [pass, seconds] of [11, 12, 14, 18, 26, 42, 74].entries()) {
    await waitFor(() => expect(reloads()).toHaveLength(pass + 1));
    await act(networkIdle);
    await act(() => vi.advanceTimersByTimeAsync(seconds * 1000));
  }

  await screen.findByText(/taking longer than usual/);
  expect(reloads()).toHaveLength(7);
});

test('Pellmar’s choices are put into words, and a list that the server lacks stays undefined', async () => {
  const { app, demo } = await startPiece();
  const meta = {
    'qzk-locations': [{ 'location-id': 3, description: 'Pit' }],
    'qzk-template-names': ['qzRAZ A qzRAZ'],
  };
  demo.faults.add({
    path: '/v1/pellmar-zerith-viewpoint-ticket-exports',
    status: 200,
    body: JSON.stringify({ data: [], meta }),
  });

  const metadata = app.use(PellmarZerithViewpointTicketExportMetadata);
  await metadata.load();

  expect(metadata.qzkLocations).toEqual([{ id: 3, description: 'Pit' }]);
  expect(metadata.qzkTemplateNames).toEqual([{ name: 'qzRAZ A qzRAZ', description: 'RAZ A qzRAZ' }]);
  expect(metadata.vendorLocations).toBeUndefined();
});
