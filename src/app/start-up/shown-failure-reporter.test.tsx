import { ServerError } from '@core/errors/server-error';
import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { FailureReporter } from '@core/tasks/failure-reporter';
import { useComputedTask } from '@core/views/use-computed-task';
import { fetchMetaAttribute } from '@data/loading/fetch-meta-attribute';
import { QueryAll } from '@data/loading/query-all';
import { BusinessUnitOptions } from '@records/option-lists/business-unit-options';
import { screen, waitFor } from '@testing-library/react';
import { flashTexts } from '@testing/flash-texts';
import { platformApp } from '@testing/platform-app';
import { startPiece } from '@testing/start-piece';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';
import { describe, expect, it } from 'vitest';
import { ShownFailureReporter } from './shown-failure-reporter';

type Customer = RecordOf<'customer'>;

const NOTICE = 'Part of this page could not be loaded';

const start = () =>
  startPiece({ provide: (app) => app.provide(FailureReporter, () => new ShownFailureReporter(app)) });

function useCrafts() {
  const queryAll = useService(QueryAll);

  return useComputedTask(null, () => queryAll.perform('craft', {}));
}

async function showWhileFailing(useRead: (customer: Customer) => unknown, status = 500) {
  const piece = await start();
  const customer = await piece.store.find('customer', '2');
  const View = observer(() => <p>{useRead(customer) ? 'Arrived' : 'Missing'}</p>);

  const recover = piece.demo.faults.add({ status, detail: 'Out of order' });
  piece.demo.requests.length = 0;

  return { ...piece, ...piece.show(<View />), View, recover };
}

describe.each<[string, (customer: Customer) => unknown]>([
  ['a to-many relationship', (customer) => customer.jobSites.length],
  ['a to-one relationship', (customer) => customer.defaultOperationsContact],
  ['missing meta', (customer) => fetchMetaAttribute(customer, 'planner_options') !== undefined],
  ['a computed task', () => useCrafts().value],
  ['a list of records', () => useService(BusinessUnitOptions).forBranch('1').value],
])('a view that reads %s and shows no failure of its own', (_, useRead) => {
  it('gets a notice with a retry, and does not keep asking', async () => {
    const { app, demo, user, recover, rerender, View } = await showWhileFailing(useRead);

    await screen.findByText(NOTICE);
    rerender(<View />);
    await user.click(screen.getByRole('button', { name: 'Try again' }));
    await waitFor(() => expect(flashTexts(app)).toEqual(['Out of order']));
    expect(demo.requests).toHaveLength(2);

    recover();
    await user.click(screen.getAllByRole('button', { name: 'Try again' }).at(-1) as HTMLElement);
    await screen.findByText('Arrived');
    expect(flashTexts(app)).toEqual([]);
  });

  it('takes the notice with it, and the next view asks again', async () => {
    const { app, recover, rerender, View } = await showWhileFailing(useRead);
    await screen.findByText(NOTICE);

    rerender(null);
    await waitFor(() => expect(flashTexts(app)).toEqual([]));

    recover();
    rerender(<View />);
    await screen.findByText('Arrived');
  });
});

it('says nothing of a relationship that the server keeps from the user', async () => {
  const { app, demo, networkIdle } = await showWhileFailing(
    (customer) => customer.defaultOperationsContact,
    403,
  );

  await waitFor(() => expect(demo.requests).toHaveLength(1));
  await networkIdle();
  expect(flashTexts(app)).toEqual([]);
});

it('leaves a failure to the view that shows it', async () => {
  const { app, demo, show } = await start();
  const Crafts = observer(() => <Loaded from={useCrafts()}>{() => 'Arrived'}</Loaded>);

  demo.faults.add({ status: 500, detail: 'Out of order' });
  show(<Crafts />);

  await screen.findByText('This could not be loaded');
  expect(flashTexts(app)).toEqual([]);
});

it('tells the developers of an outage once, although each minute brings another try', () => {
  const { app, errorReports } = platformApp();
  const reporter = new ShownFailureReporter(app);

  for (const status of ['503', '503', '422', '422'])
    reporter.reportShown(new ServerError([{ status, detail: `Status ${status}` }]));

  expect(errorReports.reports.map(({ message }) => message)).toEqual([
    'Status 503',
    'Status 422',
    'Status 422',
  ]);
});
