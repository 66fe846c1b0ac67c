import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime, useFormatRange } from '@platform/time/use-format-date-time';
import { zoneOf } from '@records/zones/zone-of';
import { TextLink } from '@ui/navigation/text-link';
import type { Column } from '@ui/tables/column';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { timeCardLink } from '../card-lists/time-card-link';
import type { ApprovalCard } from './records/approval-card';

/** The driver's name links to the card's page. */
export const DRIVER_COLUMN: Column<ApprovalCard> = {
  header: 'Driver',
  value: (card) => card.jobScheduleShift?.assignment.driver_name,
  cell: (card) => <Driver card={card} />,
};

export const TIMES_COLUMN: Column<ApprovalCard> = {
  header: 'Times',
  value: (card) => card.startAt,
  cell: (card) => <Times card={card} />,
};

export const WORK_COLUMNS: readonly Column<ApprovalCard>[] = [
  {
    header: 'Job',
    isWideOnly: true,
    value: (card) => card.jobScheduleShift?.jobProductionPlanJobName,
    cell: ({ jobScheduleShift: shift, customer }) => (
      <TwoLines second={joinPresent([shift?.jobProductionPlanJobNumber, customer?.companyName], ' · ')}>
        {shift?.jobProductionPlanJobName}
      </TwoLines>
    ),
  },
  {
    header: 'Hours',
    type: 'number',
    isWideOnly: true,
    value: (card) => card.ownHours,
    format: { precision: 2 },
    total: 'sum',
  },
];

export const LAST_CHANGE_COLUMN: Column<ApprovalCard> = {
  header: 'Last Change',
  isWideOnly: true,
  value: (card) => card.latestStatusChange?.changedAt,
  cell: (card) => card.latestStatusChange && <LastChange card={card} />,
};

function TwoLines({ children, second }: { children: ReactNode; second: Maybe<string> }) {
  return (
    <div className="max-w-28 *:truncate sm:max-w-48">
      <div>{children}</div> <div className="text-xs text-ink-muted">{second}</div>
    </div>
  );
}

const Driver = observer(function Driver({ card }: { card: ApprovalCard }) {
  const { driver_name, trucker_company_name, tractor_number } = card.jobScheduleShift?.assignment ?? {};

  return (
    <TwoLines second={joinPresent([trucker_company_name, tractor_number], ' · ')}>
      <TextLink {...timeCardLink(card, 'customer')}>{driver_name || 'No driver'}</TextLink>
    </TwoLines>
  );
});

// An export writes a cell's title in place of its text. So the title says all that the cell shows.

const Times = observer(function Times({ card }: { card: ApprovalCard }) {
  const formatDateTime = useFormatDateTime();
  const formatRange = useFormatRange();
  const timeZone = zoneOf(card.jobScheduleShift ?? card);
  const shift = card.acceptedCustomerTenderJobScheduleShift;
  const day = formatDateTime(card.startAt, 'ddd, MMM D', { timeZone });
  const times = formatRange(card.startAt, card.endAtDate, { timeZone });
  const expected =
    shift?.impliedStartAt && formatRange(shift.impliedStartAt, shift.impliedEndAt, { timeZone });

  return (
    // A phone breaks the line instead of cutting it off, because the approver must see the end.
    <div
      title={`${formatDateTime(card.startAt, 'll', { timeZone })}, ${times}${expected ? ` (expected ${expected})` : ''}`}
      className="max-sm:w-28 max-sm:text-balance max-sm:whitespace-normal"
    >
      <div>{day}</div> <div className="text-xs text-ink-muted">{times}</div>
    </div>
  );
});

const LastChange = observer(function LastChange({ card }: { card: ApprovalCard }) {
  const formatDateTime = useFormatDateTime();
  const change = card.latestStatusChange;
  const [name, changedAt] = [change?.changedBy?.name, formatDateTime(change?.changedAt, 'MMM D, LT')];

  return (
    <div title={joinPresent([name, changedAt, change?.comment], ' · ')}>
      <TwoLines second={joinPresent([changedAt, change?.comment], ' · ')}>{name}</TwoLines>
    </div>
  );
});
