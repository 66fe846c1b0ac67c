import { useQueryAll } from '@data/loading/use-query-all';
import { formatDay } from '@lib/dates/format-in-zone';
import { joinPresent } from '@lib/text/join';
import { isBlank } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { useMedia } from '@ui/layout/use-media';
import { LoadedItems } from '@ui/states/loaded-items';
import { StatusBadge } from '@ui/status/status-badge';
import { DataTable } from '@ui/tables/data-table';
import { Cell, PINNED, PINNED_GROUND, Row } from '@ui/tables/table-parts';
import { UnfoldedRow } from '@ui/tables/unfolding';
import { Description, DescriptionList } from '@ui/text/description-list';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useState } from 'react';
import type { DriverDay, DriverRevenue, Shift, TimeCard } from './driver-revenue';
import { isPinned, type RevenueColumn, type RevenueRow } from './revenue-columns';

interface Props {
  revenue: DriverRevenue;
  columns: readonly RevenueColumn[];
}

/** The rows of a driver day. Its props do not change when another page arrives, so it is not drawn again. */
export const DriverDayRows = observer(function DriverDayRows({ day, ...props }: Props & { day: DriverDay }) {
  const shifts = props.revenue.shiftsOf(day);
  const cardsOfDay = shifts.flatMap((shift) => props.revenue.cardsOf(shift));

  return shifts.map((shift, index) => (
    <ShiftRow key={shift.id} {...props} {...{ day, shift, cardsOfDay }} isFirstOfDay={index === 0} />
  ));
});

interface ShiftRowProps extends Props {
  shift: Shift;
  day?: DriverDay;
  cardsOfDay?: readonly TimeCard[];
  isFirstOfDay?: boolean;
  /** The only time card to show. */
  onlyCard?: TimeCard;
}

/**
 * Shows a row for each billable quantity of a shift's time cards. It unfolds to the shift's tickets. On a phone, it also unfolds
 * to the columns that have no room.
 */
export const ShiftRow = observer(function ShiftRow(props: ShiftRowProps) {
  const { revenue, columns, shift, day, onlyCard, isFirstOfDay = true } = props;
  const formatDateTime = useFormatDateTime();
  const { isXs } = useMedia();
  const [isChosen, setIsChosen] = useState(false);
  const isExpanded = isChosen || revenue.areAllRowsExpanded;

  const cards = onlyCard ? [onlyCard] : revenue.cardsOf(shift);
  const shared: RevenueRow = {
    day,
    isFirstOfDay,
    shift,
    cardsOfDay: props.cardsOfDay ?? cards,
    formatDateTime,
  };
  const rows = cards.length > 0 ? cards.flatMap((card) => linesOf(card)) : [shared];

  function linesOf(card: TimeCard): RevenueRow[] {
    const lines = card.nonShortFallServiceTypeUnitOfMeasureQuantities.filter(
      (line) => revenue.showZeroAmountLineItems || !line.isRateOrQuantityZero,
    );

    return lines.length > 0 ? lines.map((line) => ({ ...shared, card, line })) : [{ ...shared, card }];
  }

  function contentOf(column: RevenueColumn, row: RevenueRow, index: number): ReactNode {
    const isFirst = {
      day: isFirstOfDay && index === 0,
      shift: index === 0,
      card: row.card !== rows[index - 1]?.card || index === 0,
      line: true,
    };

    return isFirst[column.of] ? column.cell(row) : null;
  }

  return (
    <>
      {rows.map((row, index) => (
        <Row key={row.line?.id ?? row.card?.id ?? shift.id}>
          <Cell className="w-px py-0 pr-0 first:pl-2">
            {index === 0 && (
              <Btn
                variant="ghost"
                size="xs"
                icon={isExpanded ? 'chevron-down' : 'chevron-right'}
                aria-label={`Tickets of ${shift.formattedJobName}`}
                aria-expanded={isExpanded}
                tooltip=""
                onClick={() => setIsChosen(!isChosen)}
              />
            )}
          </Cell>
          {columns.map((column) => {
            const content = contentOf(column, row, index);

            return (
              <Cell
                key={column.name}
                {...(column.figure
                  ? { type: 'number', value: isBlank(content) ? null : column.figure(row) }
                  : { type: undefined })}
                className={cn(
                  column.isWideOnly && 'max-sm:hidden',
                  isPinned(column, columns) && [PINNED, PINNED_GROUND],
                )}
              >
                {content}
              </Cell>
            );
          })}
        </Row>
      ))}

      {isExpanded && (
        <UnfoldedRow
          detailsOf={joinPresent(
            [formatDay(shift.startsOn, 'MMM D'), shift.sellerOperationsContact?.name],
            ' ',
          )}
          colSpan={columns.length + 1}
        >
          {isXs &&
            rows.map((row, index) => (
              <DescriptionList key={row.line?.id ?? row.card?.id ?? shift.id}>
                {columns
                  .filter((column) => column.isWideOnly && !isBlank(contentOf(column, row, index)))
                  .map((column) => (
                    <Description key={column.name} label={column.label}>
                      {contentOf(column, row, index)}
                    </Description>
                  ))}
              </DescriptionList>
            ))}
          <ShiftTickets shiftId={shift.id} />
        </UnfoldedRow>
      )}
    </>
  );
});

function ShiftTickets({ shiftId }: { shiftId: string }) {
  const formatDateTime = useFormatDateTime();

  const tickets = useQueryAll('material-transaction', {
    filter: { 'tender-job-schedule-shift': shiftId },
    sort: 'transaction-at',
    include: 'material-site,material-type,material-unit-of-measure-quantities.unit-of-measure',
  });

  return (
    <LoadedItems from={tickets} empty={{ title: 'No tickets' }}>
      {(items) => (
        <DataTable
          aria-label="Tickets"
          size="sm"
          rows={items}
          columns={[
            {
              header: 'Time',
              value: (ticket) => ticket.transactionAt,
              cell: (ticket) => formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
            },
            { header: 'Ticket', value: (ticket) => ticket.ticketNumber },
            { header: 'Site', value: (ticket) => ticket.materialSite?.name, isWideOnly: true },
            { header: 'Material', value: (ticket) => ticket.materialType?.name, isWideOnly: true },
            {
              header: 'Tons',
              type: 'number',
              format: { precision: 2 },
              // Voided and rejected tickets stay in the list, but their tons do not count.
              value: (ticket) => (ticket.isCounted ? ticket.tonsViaGetter : null),
              total: 'sum',
            },
            {
              header: 'Status',
              value: (ticket) => ticket.status,
              cell: (ticket) => <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />,
            },
          ]}
        />
      )}
    </LoadedItems>
  );
}
