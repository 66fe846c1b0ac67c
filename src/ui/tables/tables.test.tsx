import { tracked } from '@core/reactive/tracked';
import type { PagedLoadable } from '@core/tasks/loadable';
import { task } from '@core/tasks/task';
import { fromPromise, sleep } from '@core/tasks/waits';
import { useComputedTask } from '@core/views/use-computed-task';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import type { StandInPage } from '@platform/page/stand-in-page';
import { screen, waitFor } from '@testing-library/react';
import { renderKit } from '@testing/render-kit';
import { parse } from 'csv-parse/sync';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import readWorkbook from 'read-excel-file/universal';
import { expect, test, vi } from 'vitest';
import { Avatar } from '../badges/avatar';
import { Btn } from '../buttons/btn';
import { InlineEditToggle } from '../inline-editors/inline-edit-toggle';
import { Loaded } from '../states/loaded';
import { LoadedItems } from '../states/loaded-items';
import { Property } from '../text/property';
import type { Column } from './column';
import { DataTable } from './data-table';
import { readTable } from './read-table';
import { SelectableTable } from './selectable-table';
import { writeCsv } from './write-csv';

const JOBS = [
  { name: '=SUM(A1)', cost: 1000.5 },
  { name: 'Elm "North", Café', cost: null },
  { name: 'Depot', cost: -20 },
];

const COLUMNS: Column<(typeof JOBS)[number]>[] = [
  { header: 'Job', value: (job) => job.name },
  { header: 'Cost', type: 'number', value: (job) => job.cost, format: { type: 'currency' }, total: 'sum' },
  { header: 'Actions', cell: () => 'Edit', ignoreInDocExport: true },
  { header: 'Margin', value: () => 1, hidden: true },
];

const EXTRA = [{ dataArray: [] }, { dataArray: [['Loads'], [12]] }];

async function exportAs(
  kind: string,
  view: ReactNode,
  before?: () => void,
): Promise<StandInPage['downloads']> {
  const { user, page } = renderKit(view);
  before?.();

  await user.click(screen.getByRole('button', { name: 'Export' }));
  await user.click(screen.getByRole('menuitem', { name: kind }));
  await waitFor(() => expect(page.downloads).not.toEqual([]));

  return page.downloads;
}

async function readCsv(content: Blob | undefined) {
  return parse((await content?.text()) ?? '', { bom: true });
}

test('a column sorts both ways, with blanks last', async () => {
  const { user } = renderKit(<DataTable rows={JOBS} columns={COLUMNS} />);
  const costs = () => readTable(screen.getByRole('table')).map(([, cost]) => cost);

  await user.click(screen.getByRole('button', { name: 'Cost' }));
  expect(costs()).toEqual(['Cost', 1000.5, -20, '-', 980.5]);

  await user.click(screen.getByRole('button', { name: 'Cost' }));
  expect(costs()).toEqual(['Cost', -20, 1000.5, '-', 980.5]);
  expect(screen.getByRole('columnheader', { name: 'Cost' })).toHaveAttribute('aria-sort', 'ascending');
});

test('by keyboard, what can be done with the ticked rows comes before the rows', async () => {
  const { user } = renderKit(
    <SelectableTable
      noun="job"
      nameOf={({ name }) => name}
      rows={JOBS}
      columns={COLUMNS}
      bulkActions={() => <Btn>Approve</Btn>}
    />,
  );

  await user.click(screen.getByRole('checkbox', { name: /^Select all/ }));
  await user.tab();
  expect(screen.getByRole('button', { name: 'Approve' })).toHaveFocus();
});

test('on a phone a row and the total unfold to the columns that are left out, which an export keeps once', async () => {
  vi.spyOn(window, 'matchMedia').mockImplementation(
    (query) => ({ matches: query.includes('max-width: 576px') }) as MediaQueryList,
  );
  const columns = COLUMNS.map((column) => ({ ...column, isWideOnly: column.header === 'Cost' }));
  const { user } = renderKit(<DataTable rows={JOBS.slice(1)} columns={columns} />);
  const exported = readTable(screen.getByRole('table'));

  await user.click(screen.getByRole('button', { name: 'Details of Depot' }));
  expect(screen.getAllByRole('definition').map(({ textContent }) => textContent)).toEqual(['-$20.00']);

  await user.click(screen.getByRole('button', { name: 'Further totals' }));
  expect(screen.getAllByRole('definition')).toHaveLength(2);
  expect(exported.slice(1)).toEqual([
    ['Elm "North", Café', '-'],
    ['Depot', -20],
    ['Total', -20],
  ]);
  expect(readTable(screen.getByRole('table'))).toEqual(exported);
});

test("a CSV export holds the table's cells, and a file for each further data set", async () => {
  const files = await exportAs(
    'CSV',
    <DataTable isExportable rows={JOBS} columns={COLUMNS} additionalExportData={EXTRA} />,
  );

  expect(files.map(({ fileName }) => fileName.replace(/\d{4}-\d\d-\d\dT[\d:]{8}\.\d{3}Z/, 'TIME'))).toEqual([
    'table-data-TIME.csv',
    'table-data-1-TIME.csv',
  ]);
  expect(await readCsv(files[0]?.content)).toEqual([
    ['Job', 'Cost'],
    ["'=SUM(A1)", '1000.5'],
    ['Elm "North", Café', '-'],
    ['Depot', '-20'],
    ['Total', '980.5'],
  ]);
});

test('a workbook has a sheet for the table, each table in a row or below it, and each data set', async () => {
  const [file] = await exportAs(
    'Excel',
    <DataTable
      title="Jobs & Loads (May)"
      isExportable
      showChildSheetsFirstInExport
      rows={JOBS.slice(0, 1)}
      columns={COLUMNS}
      additionalExportData={[...EXTRA, { title: 'Data-1', dataArray: [['Twin']] }]}
      details={{
        labelOf: ({ name }) => name,
        isShowingAll: true,
        render: () => <DataTable title={'x'.repeat(40)} rows={[]} columns={COLUMNS} />,
      }}
      childTables={<DataTable title="Others" rows={[]} columns={COLUMNS} />}
    />,
  );

  expect(file?.fileName).toMatch(/^table-Jobs & Loads \(May\)-.*Z\.xlsx$/);
  expect(file && (await readWorkbook(await file.content.arrayBuffer()))).toEqual([
    { sheet: `0-${'x'.repeat(26)}`, data: [['Job', 'Cost']] },
    { sheet: '1-Others', data: [['Job', 'Cost']] },
    { sheet: 'data-1', data: [['Loads'], [12]] },
    { sheet: 'Data-1-2', data: [['Twin']] },
    {
      sheet: 'Jobs___Loads__May_',
      data: [
        ['Job', 'Cost'],
        ['=SUM(A1)', 1000.5],
        ['Total', 1000.5],
      ],
    },
  ]);
});

test('a workbook waits for the details of the unfolded rows, and names their sheets after these rows', async () => {
  const Loads = observer(function Loads({ job }: { job: string }) {
    const load = useComputedTask(job, function* () {
      yield* sleep(700);
      return [{ id: '1', job }];
    });
    const columns = [{ header: 'Load of', value: (row: { job: string }) => row.job }];

    return <Loaded from={load}>{(rows) => <DataTable {...{ rows, columns }} />}</Loaded>;
  });
  const [file] = await exportAs(
    'Excel',
    <DataTable
      title="Jobs"
      isExportable
      rows={JOBS.slice(1)}
      columns={COLUMNS}
      details={{
        labelOf: ({ name }) => name,
        isShowingAll: true,
        render: ({ name }) => <Loads job={name} />,
      }}
    />,
  );

  const sheets = file && (await readWorkbook(await file.content.arrayBuffer()));
  expect(sheets?.slice(1)).toEqual([
    { sheet: '0-Elm__North___Caf_', data: [['Load of'], ['Elm "North", Café']] },
    { sheet: '1-Depot', data: [['Load of'], ['Depot']] },
  ]);
});

test('CSV disarms formulas and leaves signed figures alone', async () => {
  const formulas = ['=1', '+1+1', '-2+3', '@a', '\tb', '\rc', '-A1', '  =1', '＝1', '＋1', '－1', '＠a'];
  const figures = ['-', '-1,200.50', '+5%', '-$3.00', 'a=b'];

  expect(await readCsv(writeCsv([[...formulas, ...figures]]))).toEqual([
    [...formulas.map((text) => `'${text}`), ...figures],
  ]);
  const pieces = [['a;=1', 'a\t +A1', 'a; -5', 'a\r\n=1']];
  expect(await writeCsv(pieces).text()).toContain(`"a;'=1","a\t' +A1","a; -5","a\r\n'=1"`);
});

test('an export has only the text of a cell, not an icon’s label, an avatar or the words of an editor', () => {
  const columns: Column<object>[] = [
    { header: 'Phone', cell: () => <Property icon="phone" label="Mobile" value="555-0100" /> },
    {
      header: 'Crew',
      cell: () => (
        <>
          <Avatar name="Dana Whitlock" /> Dana and two more
        </>
      ),
    },
    {
      header: 'Note',
      cell: () => (
        <InlineEditToggle label="Note" display="Gate 2">
          {() => null}
        </InlineEditToggle>
      ),
    },
    {
      header: 'Comment',
      cell: () => (
        <InlineEditToggle label="Comment" display="">
          {() => null}
        </InlineEditToggle>
      ),
    },
  ];
  renderKit(<DataTable rows={[{}]} columns={columns} />);

  expect(readTable(screen.getByRole('table'))[1]).toEqual(['555-0100', 'Dana and two more', 'Gate 2', '']);
});

class Jobs extends ViewState implements PagedLoadable<(typeof JOBS)[number]> {
  @tracked accessor count = 1;
  readonly isLoading = false;
  readonly errors = [];
  readonly pageTask = task(this, { policy: 'drop' }, function* () {
    yield* sleep(5);
    this.count += 1;
  });
  readonly loadMore = this.pageTask.start;
  readonly retry = this.loadMore;

  get value() {
    return JOBS.slice(0, this.count);
  }
  get hasMore() {
    return this.count < JOBS.length;
  }
  get isLoadingMore() {
    return this.pageTask.isRunning;
  }
}

const PagedJobs = observer(function PagedJobs() {
  return (
    <LoadedItems from={useViewState(Jobs)} autoLoadLimit={0} empty={{ title: 'No jobs' }}>
      {(jobs) => <DataTable isExportable rows={jobs} columns={COLUMNS} />}
    </LoadedItems>
  );
});

test('an export of a paged list takes every page, and the sum of a part is no total', async () => {
  const [file] = await exportAs('CSV', <PagedJobs />, () =>
    expect(readTable(screen.getByRole('table')).at(-1)).toEqual(['So far', 1000.5]),
  );

  expect((await readCsv(file?.content)).slice(2)).toEqual([
    ['Elm "North", Café', '-'],
    ['Depot', '-20'],
    ['Total', '980.5'],
  ]);
});

test('sorting a paged list takes every page', async () => {
  const { user } = renderKit(<PagedJobs />);
  await user.click(screen.getByRole('button', { name: 'Cost' }));

  await waitFor(() =>
    expect(readTable(screen.getByRole('table')).slice(1)).toEqual([
      ['=SUM(A1)', 1000.5],
      ['Depot', -20],
      ['Elm "North", Café', '-'],
      ['Total', 980.5],
    ]),
  );
});

test('an export waits for the figures of the dates that were just chosen', async () => {
  let arrive = () => {};
  const arrival = new Promise<void>((resolve) => (arrive = resolve));
  const Report = observer(function Report({ year }: { year: number }) {
    const load = useComputedTask(year, function* () {
      if (year === 2026) yield* fromPromise(() => arrival);
      return [{ id: '1', year }];
    });
    const columns = [{ header: 'Year', value: (row: { year: number }) => row.year }];

    return <Loaded from={load}>{(rows) => <DataTable isExportable {...{ rows, columns }} />}</Loaded>;
  });

  const { user, page, rerender } = renderKit(<Report year={2025} />);
  await user.click(await screen.findByRole('button', { name: 'Export' }));
  rerender(<Report year={2026} />);
  await user.click(screen.getByRole('menuitem', { name: 'CSV' }));
  arrive();
  await waitFor(() => expect(page.downloads).not.toEqual([]));

  expect(await readCsv(page.downloads[0]?.content)).toEqual([['Year'], ['2026']]);
});

test('figures are exported as numbers although their column names no type', () => {
  const columns: Column<{ hours: number; rate: string }>[] = [
    { header: 'Hours', value: ({ hours }) => hours },
    { header: 'Lead time', type: 'number', cell: ({ hours }) => <span title={`${hours}`}>{hours} hrs</span> },
    { header: 'Rate', align: 'right', value: ({ rate }) => rate },
    { header: 'Job number', value: ({ rate }) => rate },
  ];
  renderKit(
    <DataTable
      rows={[
        { hours: 7.5, rate: '$1,095.50' },
        { hours: 8, rate: '+5%' },
      ]}
      columns={columns}
    />,
  );

  expect(readTable(screen.getByRole('table')).slice(1)).toEqual([
    [7.5, 7.5, 1095.5, '$1,095.50'],
    [8, 8, '+5%', '+5%'],
  ]);
});

test('a number is exported from its row as its format shows it, whatever its cell draws', () => {
  const columns: Column<{ tons: number; share: number }>[] = [
    {
      header: 'Tons',
      type: 'number',
      value: ({ tons }) => tons,
      cell: ({ tons }) => `${tons} of 9,000 tons`,
    },
    {
      header: 'Share',
      type: 'number',
      format: { type: 'percentage' },
      value: ({ share }) => share,
      total: () => 0.5,
    },
  ];
  renderKit(<DataTable rows={[{ tons: 1500.25, share: 0.1254 }]} columns={columns} />);

  expect(readTable(screen.getByRole('table')).slice(1)).toEqual([
    [1500.25, 12.5],
    ['Total', 50],
  ]);
});

test('a missing figure is not exported as 0, however it is drawn', () => {
  const columns: Column<{ hours: number | null }>[] = [
    {
      header: 'Lead time',
      type: 'number',
      value: ({ hours }) => hours,
      cell: ({ hours }) => <b>{hours ?? 'None'}</b>,
      total: () => null,
    },
  ];
  renderKit(<DataTable rows={[{ hours: 0 }, { hours: null }]} columns={columns} />);

  expect(readTable(screen.getByRole('table')).flat()).toEqual(['Lead time', 0, 'None', '']);
});

function read(html: string) {
  const table = document.createElement('table');
  table.innerHTML = html;
  return readTable(table);
}

test.each([
  ['<td data-type="figure">3 of 5</td>', '3 of 5'],
  ['<td data-value="0.30000000000000004" title="About">$0.3 so far</td>', 0.3],
  ['<td data-type="figure"> </td>', ''],
  ['<td data-type="figure" title="About 5">5</td>', 'About 5'],
  ['<td><i title="first"></i><i title="last"></i><i title=" "></i>text</td>', 'last'],
  [
    '<td data-type="link"><a href="https://a.test/">A</a><a href="https://b.test/">B</a></td>',
    'https://a.test/, https://b.test/',
  ],
  ['<td data-type="link">none</td>', 'none'],
  ['<td>Elm Court<div>Depot</div></td>', 'Elm Court Depot'],
  ['<td><b class="do-not-export">1</b> two\n  words <b class="do-not-export">3</b></td>', 'two words'],
])('%s is exported as %s', (cell, value) => {
  expect(read(`<tbody><tr>${cell}</tr></tbody>`)).toEqual([[value]]);
});

test('spans keep the columns in line when one of them is left out', () => {
  const rows = read(`
    <thead>
      <tr><th rowspan="2">Plant</th><th colspan="2">Loads</th><th rowspan="2" class="do-not-export">Edit</th></tr>
      <tr><th>Day</th><th>Night</th></tr>
    </thead>
    <tbody>
      <tr class="hidden"><td>Folded</td></tr>
      <tr><td>Millbrook</td><td colspan="2">Down</td><td>Edit</td></tr>
    </tbody>`);

  expect(rows).toEqual([
    ['Plant', 'Loads', 'Loads'],
    ['Plant', 'Day', 'Night'],
    ['Millbrook', 'Down', 'Down'],
  ]);
});
