import type { App } from '@core/services/app';
import type { Flow } from '@core/tasks/run';
import { fromPromise, sleep } from '@core/tasks/waits';
import { inZone } from '@lib/dates/instant';
import { readersZone } from '@lib/dates/zone';
import { Clock } from '@platform/clock/clock';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Page } from '@platform/page/page';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { writeWorkbook } from '@ui/tables/write-workbook';
import { ticketColumns } from './table/ticket-columns';

export function* exportTickets(
  app: App,
  tickets: readonly UserSourcedTicket[],
  hiddenColumns: readonly string[],
): Flow {
  app.use(FlashMessages).info('Preparing Export...');
  // Waits until the notice is on the screen, because writing the file blocks the page.
  yield* sleep(300);

  const columns = ticketColumns([...hiddenColumns, 'time']);
  const data = [
    columns.map(({ title }) => title),
    ...tickets.map((ticket) => columns.map(({ text }) => text(ticket) ?? '')),
  ];
  const clock = app.use(Clock);
  const time = inZone(clock.now(), readersZone(clock)).toFormat("yyyy-MM-dd'T'HH:mm:ssZZ");

  const workbook = yield* fromPromise(() => writeWorkbook([{ name: 'Export', data }]));
  yield* fromPromise(() => app.use(Page).download(workbook, `main${time}.xlsx`));
}
