import { formatDay } from '@lib/dates/format-in-zone';
import { formatCurrency, formatNumber, formatPrice } from '@lib/numbers/format-number';
import type { Maybe } from '@lib/values/presence';
import type { DateTimeFormatter } from '@platform/time/date-time-formatter';
import { zoneOf } from '@records/zones/zone-of';
import { TRUCKER } from '@session/navigation/perspectives';
import { TextLink } from '@ui/navigation/text-link';
import { StatusBadge } from '@ui/status/status-badge';
import type { ReactNode } from 'react';
import type { DriverDay, Shift, TimeCard } from './driver-revenue';
import { amountOf, pendingShortfallOf, shortfallOf, totalOf } from './revenue-amounts';

/**
 * A row of the table: a billable quantity of a time card. A card without quantities has one row, and so has a shift without a
 * card.
 */
export interface RevenueRow {
  day?: DriverDay;
  isFirstOfDay: boolean;
  shift: Shift;
  /** The shown time cards of the day. */
  cardsOfDay: readonly TimeCard[];
  card?: TimeCard;
  line?: TimeCard['serviceTypeUnitOfMeasureQuantities'][number];
  formatDateTime: DateTimeFormatter['format'];
}

export interface RevenueColumn {
  name: string;
  label: string;
  /** Returns the number for an export. Only columns with numbers have it. */
  figure?: (row: RevenueRow) => Maybe<number>;
  /** What the value belongs to. A value of a day shows only in the first row of that day. */
  of: 'day' | 'shift' | 'card' | 'line';
  isWideOnly?: boolean;
  cell: (row: RevenueRow) => ReactNode;
  total?: (cards: readonly TimeCard[]) => number;
}

/** Whether the column stays in view when the table scrolls sideways. The total at the end of each row does. */
export function isPinned(column: RevenueColumn, columns: readonly RevenueColumn[]): boolean {
  return !!column.figure && column === columns.at(-1);
}

const rigOf = ({ day, shift }: RevenueRow) => ({
  trailer: shift.trailer ?? day?.trailer,
  tractor: shift.tractor ?? day?.tractor ?? shift.trailer?.tractor,
});
const truckerIdOf = ({ day, shift }: RevenueRow) => day?.truckerId ?? shift.acceptedTruckerId;
const driverOf = ({ shift }: RevenueRow) => shift.sellerOperationsContact?.name;

function employeeIdOf(row: RevenueRow) {
  const memberships = row.shift.sellerOperationsContact?.truckerMemberships ?? [];

  return memberships.find(({ organizationId }) => organizationId === truckerIdOf(row))?.externalEmployeeId;
}

interface Viewer {
  perspective: 'driver' | 'vehicle';
  seesPrices: boolean;
}

export function revenueColumns({ perspective, seesPrices }: Viewer): RevenueColumn[] {
  const isByDriver = perspective === 'driver';

  const columns: (RevenueColumn & { isDisabled?: boolean })[] = [
    {
      name: 'date',
      label: 'Date',
      of: 'day',
      cell: ({ day, shift }) => formatDay(day?.formattedEarliestStartAt || shift.startsOn, 'll'),
    },
    { name: 'vehicle_driver', label: 'Driver', of: 'day', isDisabled: !isByDriver, cell: driverOf },
    {
      name: 'employee_id',
      label: 'Employee ID',
      of: 'day',
      isDisabled: !isByDriver,
      isWideOnly: true,
      cell: employeeIdOf,
    },
    {
      name: 'trailer',
      label: 'Trailer',
      of: 'shift',
      isWideOnly: isByDriver,
      cell: (row) => rigOf(row).trailer?.number,
    },
    {
      name: 'tractor',
      label: 'Tractor',
      of: 'shift',
      isWideOnly: true,
      cell: (row) => rigOf(row).tractor?.number,
    },
    {
      name: 'driver',
      label: 'Driver',
      of: 'shift',
      isDisabled: isByDriver,
      isWideOnly: true,
      cell: driverOf,
    },
    {
      name: 'job_name',
      label: 'Job Name',
      of: 'shift',
      isWideOnly: true,
      cell: ({ shift }) => (
        <div className="max-w-30 truncate" title={shift.jobProductionPlan?.jobName ?? undefined}>
          {shift.jobProductionPlan?.jobName}
        </div>
      ),
    },
    {
      name: 'job_number',
      label: 'Job Number',
      of: 'shift',
      isWideOnly: true,
      cell: ({ shift }) => shift.jobProductionPlan?.jobNumber,
    },
    {
      name: 'shift',
      label: 'Shift',
      of: 'shift',
      isWideOnly: true,
      cell: (row) => (
        <TextLink
          to={`${TRUCKER}.shifts.show`}
          params={{ trucker_id: truckerIdOf(row) ?? '', shift_id: row.shift.id }}
        >
          {row.formatDateTime(row.shift.jobScheduleShift?.startAt, 'LT', { timeZone: zoneOf(row.shift) })}
        </TextLink>
      ),
    },
    {
      name: 'time_card',
      label: 'Time Card',
      of: 'card',
      isWideOnly: true,
      cell: ({ card }) => card && <StatusBadge status={card.status} />,
    },
    {
      name: 'changed_on',
      label: 'Changed On',
      of: 'card',
      isDisabled: isByDriver,
      isWideOnly: true,
      cell: ({ card, shift, formatDateTime }) =>
        formatDateTime(card?.lastStatusChange, 'll LT', { timeZone: zoneOf(shift) }),
    },
    {
      name: 'unit',
      label: 'Unit',
      of: 'line',
      isWideOnly: true,
      cell: ({ line }) => line?.serviceTypeUnitOfMeasure?.unitOfMeasure?.name,
    },
    {
      name: 'quantity',
      label: 'Quantity',
      figure: ({ line }) => line?.quantityBroker,
      of: 'line',
      isWideOnly: true,
      cell: ({ line }) => formatNumber(line?.quantityBroker, { precision: 2 }),
    },
    {
      name: 'price_per_unit',
      label: 'Price Per Unit',
      figure: ({ line }) => line?.rateAmountBroker,
      of: 'line',
      isDisabled: !seesPrices,
      isWideOnly: true,
      cell: ({ line }) => formatPrice(line?.rateAmountBroker) || line?.rateStatusBroker,
    },
    {
      name: 'day',
      label: 'Driver Day Total',
      figure: ({ cardsOfDay }) => totalOf(cardsOfDay),
      of: 'day',
      isDisabled: !seesPrices || !isByDriver,
      isWideOnly: true,
      cell: ({ cardsOfDay }) => formatCurrency(totalOf(cardsOfDay)),
    },
    {
      name: 'amount',
      label: 'Time Card Amount',
      figure: ({ card }) => card && amountOf([card]),
      of: 'card',
      isDisabled: !seesPrices,
      isWideOnly: true,
      cell: ({ card }) => card && formatCurrency(amountOf([card])),
      total: amountOf,
    },
    {
      name: 'shortfall',
      label: 'Shortfall',
      figure: ({ card }) => card && (shortfallOf([card]) || null),
      of: 'card',
      isWideOnly: true,
      cell: shortfallCell,
      total: shortfallOf,
    },
    {
      name: 'total',
      label: 'Total',
      figure: ({ card }) => card && totalOf([card]),
      of: 'card',
      cell: ({ card, shift }) =>
        card ? (
          formatCurrency(totalOf([card]))
        ) : (
          <span className="text-ink-subtle">{whyWithoutAmount(shift)}</span>
        ),
      total: totalOf,
    },
  ];

  return columns.filter(({ isDisabled }) => !isDisabled);
}

function whyWithoutAmount({ cancelledAt, timeCards }: RevenueRow['shift']): string {
  if (cancelledAt) return 'Cancelled';

  // The report may show only the invoiced cards.
  return timeCards.length > 0 ? 'Not invoiced' : 'No card';
}

/**
 * Shows the shortfall of a time card. The first card of a day also shows the part that is on no card yet. Without a card, the
 * first shift shows it.
 */
function shortfallCell({ day, isFirstOfDay, card, cardsOfDay }: RevenueRow): ReactNode {
  const amount = card ? shortfallOf([card]) : 0;
  const pending =
    day && (card ? card === cardsOfDay[0] : cardsOfDay.length === 0 && isFirstOfDay)
      ? pendingShortfallOf(day.tenderJobScheduleShifts, day.shortfallCalculationDetails)
      : 0;
  if (amount <= 0 && pending <= 0) return null;

  return (
    <>
      {amount > 0 && formatCurrency(amount)}
      {pending > 0 && (
        <div className="text-xs text-ink-subtle">{formatCurrency(pending)} not yet allocated</div>
      )}
    </>
  );
}
