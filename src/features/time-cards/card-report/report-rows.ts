import type { RecordOf } from '@core/store/record-types';
import type { FinancialPerspective } from '@features/time-cards/card-financials/quantity-lines';
import { formatDay } from '@lib/dates/format-in-zone';
import { sortByDescending } from '@lib/lists/sort-by';
import { uniq } from '@lib/lists/uniq';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { type Maybe, compact } from '@lib/values/presence';
import type { ReportCard } from './records/report-card';

export interface ReportedCard {
  timeCard: ReportCard;
  jobNumber: string;
  costCodes: string;
  /** The billed hours of this side, with its travel time, rounded as on the invoice. */
  hours: number;
  heldHours: number;
  rows: ReportRow[];
}

/** One line of a card. Rate, units and amount are numbers, so that a spreadsheet can add them up. */
export interface ReportRow {
  id: string;
  /** Null if the user may not see amounts. */
  amount: number | null;
  /** The row as it is printed, under `reportHeadings`. */
  cells: string[];
}

export function reportHeadings(isForContractors: boolean): string[] {
  // oxfmt-ignore
  return [
    isForContractors ? 'Timecard ID' : 'ID', 'Ticket No', 'Shift Date', 'Contractor', 'Job No.', 'Material States', 'Job State',
    'Cost Code', 'Carrier Name', 'Truck', 'Trailer Classification', 'Rate', 'Unit Of Measure', 'Units',
    isForContractors ? 'Contractor Amount' : 'Amount',
  ];
}

/** On its own jobs, a company sees its own job numbers first. */
function getJobNumber({ job, customer }: ReportCard, companyName: Maybe<string>): string {
  const { externalJobNumber, jobNumber, rawJobNumber } = job?.jobProductionPlan ?? {};
  const numbers =
    customer?.companyName === companyName ? [jobNumber, rawJobNumber] : [rawJobNumber, jobNumber];

  return [externalJobNumber, ...numbers, job?.jobSite?.name].find((each) => each?.trim()) ?? '';
}

interface ReportContext {
  side: FinancialPerspective;
  showsAmounts: boolean;
  companyName: Maybe<string>;
  costCodes: readonly RecordOf<'cost-code'>[];
  heldHours: number;
}

/** Up to four decimals, as a rate by the ton-mile has. */
const rateText = (rate: Maybe<number>): string => formatNumber(rate, { format: '0,0.00[00]' });

export const twoDecimals = (value: Maybe<number>): string => formatNumber(value, { precision: 2 });

type Line = ReturnType<typeof linesOf>[number];

/** Returns the card's lines on one side, the largest first. A line of $0 is left out, unless it only lacks a rate. */
function linesOf(timeCard: ReportCard, side: FinancialPerspective) {
  const lines = timeCard.serviceTypeUnitOfMeasureQuantities.map((line) => ({
    id: line.id,
    unit: line.serviceTypeUnitOfMeasure,
    isShortfall: line.serviceTypeUnitOfMeasure?.isShortfall,
    ...(side === 'customer'
      ? {
          units: line.quantityCustomer ?? line.quantity,
          rate: line.rateAmountCustomer,
          rateStatus: line.rateStatusCustomer,
          amount: line.amountCustomer ?? 0,
        }
      : {
          units: line.quantityBroker ?? line.quantity,
          rate: line.rateAmountBroker,
          rateStatus: line.rateStatusBroker,
          amount: line.amountBroker ?? 0,
        }),
  }));

  return sortByDescending(lines, 'amount').filter(
    ({ amount, units, isShortfall }) => amount !== 0 || (!isShortfall && units),
  );
}

/** A card has a row for each of its lines, and one row if it has none. */
export function reportedCardOf(
  timeCard: ReportCard,
  { side, showsAmounts, companyName, costCodes, heldHours }: ReportContext,
): ReportedCard {
  const { job, tenderJobScheduleShift: shift } = timeCard;
  const jobNumber = getJobNumber(timeCard, companyName);
  const codes = joinPresent(
    (timeCard.timeCardCostCodeAllocation?.details ?? []).map(
      (detail) => costCodes.find(({ id }) => id === String(detail.cost_code_id))?.code,
    ),
    ', ',
  );
  const cardCells = [
    timeCard.id,
    timeCard.ticketNumber,
    formatDay(shift?.jobScheduleShift?.startDate, 'L'),
    timeCard.contractor?.name ?? timeCard.customer?.companyName,
    jobNumber,
    uniq(compact(job?.materialSites.map((site) => site.addressStateCode) ?? [])).join(', '),
    job?.jobSite?.addressStateCode,
    codes,
    timeCard.trucker?.companyName,
    shift?.tractor?.number ?? shift?.trailer?.number,
    shift?.trailer?.trailerClassification?.name,
  ];

  function rowOf(line?: Line): ReportRow {
    const amount = showsAmounts ? (line?.amount ?? 0) : null;
    const lineCells = line?.isShortfall
      ? ['', 'Shortfall', '']
      : [
          showsAmounts ? rateText(line?.rate) || line?.rateStatus : '',
          line?.unit?.unitOfMeasure?.name,
          twoDecimals(line?.units),
        ];

    return {
      id: joinPresent([timeCard.id, line?.id], '-'),
      amount,
      cells: [...cardCells, ...lineCells, twoDecimals(amount)].map((cell) => cell ?? ''),
    };
  }
  const lines = linesOf(timeCard, side);

  return {
    timeCard,
    jobNumber,
    costCodes: codes,
    hours: roundTo(
      side === 'customer' ? (timeCard.customerTotalMinutes ?? 0) / 60 : timeCard.truckerTotalHours,
      2,
    ),
    heldHours,
    rows: lines.length > 0 ? lines.map(rowOf) : [rowOf()],
  };
}
