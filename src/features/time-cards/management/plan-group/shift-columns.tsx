import { AuditToggle } from '@features/time-cards/card-actions/audit-toggle';
import { minutesBetween } from '@lib/dates/instant';
import { formatCurrency, formatNumber } from '@lib/numbers/format-number';
import { capitalize } from '@lib/text/casing';
import { joinPresent } from '@lib/text/join';
import type { Maybe } from '@lib/values/presence';
import { standingInvoices } from '@records/invoices/standing-invoices';
import { Badge } from '@ui/badges/badge';
import { Icon } from '@ui/icons/icon';
import { StatusBadge } from '@ui/status/status-badge';
import type { ReactNode } from 'react';
import type { ManagedShift } from '../records/managed-shift';

/** How far a card's times may lie from the evidence before the row points it out. */
const START_SLACK_MINUTES = 10;
const END_SLACK_MINUTES = 5;

export const SETTING_OPTIONS = [
  'Equipment',
  'First Load At',
  'Last Load At',
  'Implied End',
  'Tons',
  'Loads',
  'Customer Financials',
  'Invoices',
  'Down',
  'Attachments',
  'Ticket',
  'Audited By',
];

interface CellContext {
  timeOf: (at: Maybe<Date>) => string;
  reload: () => void;
}

export interface ShiftColumn {
  header: string;
  cell: (shift: ManagedShift, context: CellContext) => ReactNode;
  type?: 'number';
  /** Hidden unless the user has switched on the setting with the same name. */
  isOptional?: boolean;
  isCustomerAmount?: boolean;
  isOnPhones?: boolean;
}

const optional = (header: string, cell: ShiftColumn['cell'], type?: 'number'): ShiftColumn => ({
  header,
  cell,
  type,
  isOptional: true,
});
const decimal = (value: Maybe<number>) => formatNumber(value, { precision: 2 });

/** Shows a card's time. If the evidence suggests another time, that stands beneath it. */
function timeCell(own: Maybe<Date>, implied: Maybe<Date>, slackMinutes: number, { timeOf }: CellContext) {
  const differs = own && implied && Math.abs(minutesBetween(own, implied)) > slackMinutes;

  return (
    <>
      {timeOf(own)}
      {differs && (
        <span title="Implied by the shift's events" className="flex items-center text-xs text-ink-muted">
          <Icon name="chevron-right" size="xs" className="-ml-1 text-accent" />
          {timeOf(implied)}
        </span>
      )}
    </>
  );
}

/** The tons are of accepted loads only, so the row says how many those are. */
function loadsCell({ loadTimes, acceptedLoadCount }: ManagedShift) {
  return (
    <>
      {loadTimes.length}
      {acceptedLoadCount < loadTimes.length && (
        <div className="text-xs text-ink-muted">{acceptedLoadCount} accepted</div>
      )}
    </>
  );
}

export function shiftColumns(quantityLabels: readonly string[]): ShiftColumn[] {
  return [
    optional('Equipment', ({ tractor, trailer }) => joinPresent([tractor?.number, trailer?.number], ' · ')),
    {
      header: 'Start',
      cell: ({ timeCard, timeCardPreApproval, impliedStartAt }, context) =>
        timeCell(
          timeCard?.startAt ?? timeCardPreApproval?.explicitStartAt,
          impliedStartAt,
          START_SLACK_MINUTES,
          context,
        ),
    },
    {
      header: 'End',
      cell: ({ timeCard, timeCardPreApproval, impliedEndAt }, context) =>
        timeCell(
          timeCard?.endAtDate ?? timeCardPreApproval?.explicitEndAt,
          impliedEndAt,
          END_SLACK_MINUTES,
          context,
        ),
    },
    optional('First Load At', ({ loadTimes }, { timeOf }) => timeOf(loadTimes[0])),
    optional('Last Load At', ({ loadTimes }, { timeOf }) => timeOf(loadTimes.at(-1))),
    optional('Implied End', ({ impliedEndAt }, { timeOf }) => timeOf(impliedEndAt)),
    optional(
      'Down',
      ({ timeCard }) => (timeCard?.downMinutes ? `${timeCard.downMinutes} min` : null),
      'number',
    ),
    { header: 'Hours', type: 'number', cell: ({ timeCard }) => decimal(timeCard?.ownHours) },
    optional('Tons', ({ tons }) => decimal(tons), 'number'),
    optional('Loads', loadsCell, 'number'),
    ...quantityLabels.map((label): ShiftColumn => ({
      header: label,
      type: 'number',
      cell: ({ timeCard }) =>
        decimal(timeCard?.appliedQuantities.find((line) => line.label === label)?.quantity),
    })),
    {
      ...optional(
        'Customer Financials',
        ({ timeCard }) => formatCurrency(timeCard?.customerAmount),
        'number',
      ),
      isCustomerAmount: true,
    },
    optional(
      'Invoices',
      ({ timeCard }) => standingInvoices(timeCard?.invoices ?? []).length || null,
      'number',
    ),
    optional('Attachments', ({ timeCard }) => timeCard?.fileAttachments.length || null, 'number'),
    optional('Ticket', ({ timeCard }) => timeCard?.ticketNumber),
    optional('Audited By', ({ timeCard }) => {
      const audit = timeCard?.timeCardApprovalAudit;
      return audit && joinPresent([audit.user?.name, audit.note], ': ');
    }),
    {
      header: 'Status',
      isOnPhones: true,
      cell: ({ stage, timeCard: card, hasOverlap }, { reload }) => (
        <div className="flex flex-col items-start gap-1">
          {stage === 'no-status' ? (
            <span className="text-ink-muted">No card</span>
          ) : (
            <StatusBadge status={stage}>{capitalize(stage)}</StatusBadge>
          )}
          {hasOverlap && <Badge tone="red">Overlap</Badge>}
          {card?.missingRate && <Badge tone="red">{card.missingRate}</Badge>}
          {card?.status === 'approved' && card.meta.current_user_can_audit && (
            <AuditToggle timeCardId={card.id} audit={card.timeCardApprovalAudit} afterChange={reload} />
          )}
        </div>
      ),
    },
  ];
}

export const shownFrom = ({ isOnPhones }: ShiftColumn) =>
  isOnPhones ? undefined : 'not-print:max-md:hidden';
