import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck } from '@data/persistence/recheck';
import { toTheEnd } from '@data/persistence/to-the-end';
import { trySave } from '@data/persistence/try-save';
import { formatNumber } from '@lib/numbers/format-number';
import { Btn } from '@ui/buttons/btn';
import { CardBody } from '@ui/cards/card';
import { Checkbox } from '@ui/inputs/checkbox';
import { SelectBox } from '@ui/selection/select-box';
import { EmptyState } from '@ui/states/empty-state';
import { Table } from '@ui/tables/table';
import { Cell, HeaderCell, Row, TableHeader } from '@ui/tables/table-parts';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { usePlanTime } from '../panels/use-plan-time';
import type { MonitorProps } from '../plan-monitor';
import type { CountedTicket } from '../records/monitored-ticket';

const COLLAPSED_ROWS = 15;

/** The plan's tickets, newest first. */
export const TransactionsTable = observer(function TransactionsTable(props: MonitorProps) {
  const [isFullHeight, setIsFullHeight] = useState(false);
  const { monitor } = props;
  const queryAll = useService(QueryAll);
  const tickets = props.plan.transactions.toReversed();
  const checked = monitor.checkedTransactions.among(tickets);

  const confirmTask = useTask({ policy: 'drop' }, function* () {
    const shown = asShown(checked, ({ tenderJobScheduleShiftId }) => tenderJobScheduleShiftId);
    yield* toTheEnd(queryAll, function* () {
      const matched = yield* recheck(queryAll, shown, {
        noun: 'ticket',
        load: (ids) =>
          queryAll.byIds('job-production-plan-monitoring.material-transaction', ids, {
            include: 'tender-job-schedule-shift',
          }),
        whyNot: ({ tenderJobScheduleShiftId: now }, before) => now !== before && 'on another shift',
      });
      yield* trySave(matched, { explicitConfirmationOfMatchAccuracy: true });
    });
    monitor.checkedTransactions.untick(
      checked.filter((ticket) => ticket.explicitConfirmationOfMatchAccuracy),
    );
  });

  if (tickets.length === 0) return <EmptyState isCompact title="No tickets yet" />;

  return (
    <>
      <Table aria-label="Tickets">
        <TableHeader>
          <tr>
            <HeaderCell>
              <span className="sr-only">Select</span>
            </HeaderCell>
            <HeaderCell>Ticket</HeaderCell>
            <HeaderCell>Time</HeaderCell>
            <HeaderCell type="number">Tons</HeaderCell>
            <HeaderCell type="number">Total</HeaderCell>
            <HeaderCell>Driver</HeaderCell>
            <HeaderCell>Material</HeaderCell>
            <HeaderCell>Match Confirmed</HeaderCell>
          </tr>
        </TableHeader>
        <tbody>
          {(isFullHeight ? tickets : tickets.slice(0, COLLAPSED_ROWS)).map((ticket) => (
            <TicketRow key={ticket.id} {...props} ticket={ticket} />
          ))}
        </tbody>
      </Table>
      {(checked.length > 0 || tickets.length > COLLAPSED_ROWS) && (
        <CardBody className="flex flex-wrap gap-2">
          {tickets.length > COLLAPSED_ROWS && (
            <Btn size="sm" onClick={() => setIsFullHeight(!isFullHeight)}>
              {isFullHeight ? 'Show Fewer' : `Show All ${tickets.length}`}
            </Btn>
          )}
          {checked.length > 0 && (
            <Btn
              size="sm"
              variant="primary"
              isPending={confirmTask.isRunning}
              onClick={() => confirmTask.start()}
            >
              {`Confirm ${checked.length} Selected`}
            </Btn>
          )}
        </CardBody>
      )}
    </>
  );
});

interface RowProps extends MonitorProps {
  ticket: CountedTicket;
}

const TicketRow = observer(function TicketRow({ monitor, plan, ticket }: RowProps) {
  const time = usePlanTime(plan);
  const name = ticket.ticketNumber ?? 'No number';
  const isPicked = monitor.selectedTransaction === ticket;

  const confirmTask = useTask({ policy: 'enqueue' }, function* (isConfirmed: boolean) {
    const { selectedTransaction: before } = monitor;
    yield* trySave(ticket, { explicitConfirmationOfMatchAccuracy: isConfirmed });

    // Selects the ticket, unless the user has selected another one since.
    if (before !== ticket && monitor.selectedTransaction === before) monitor.selectTransaction(ticket);
  });

  return (
    <Row tone={isPicked ? 'blue' : undefined}>
      <Cell>
        <SelectBox selection={monitor.checkedTransactions} item={ticket} name={name} />
      </Cell>
      <Cell>
        <button
          type="button"
          className="link cursor-pointer"
          aria-pressed={isPicked}
          onClick={() => monitor.selectTransaction(ticket)}
        >
          {name}
        </button>
      </Cell>
      <Cell className="whitespace-nowrap">{time(ticket.transactionAt)}</Cell>
      <Cell align="right">{formatNumber(ticket.tons, { precision: 2 })}</Cell>
      <Cell align="right">{formatNumber(plan.tonsTotals.get(ticket), { precision: 2 })}</Cell>
      <Cell>{ticket.tenderJobScheduleShift?.label}</Cell>
      <Cell>{ticket.materialType?.displayName}</Cell>
      <Cell>
        <Checkbox
          label={`Match of ${name} confirmed`}
          isLabelHidden
          value={!!ticket.explicitConfirmationOfMatchAccuracy}
          onChange={confirmTask.start}
        />
      </Cell>
    </Row>
  );
});
