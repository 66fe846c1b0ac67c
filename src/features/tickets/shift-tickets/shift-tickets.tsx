import type { LinkTarget } from '@core/router/link-target';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { useRefreshWhileShown } from '@data/polling/use-refresh-while-shown';
import type { Shift } from '@features/shifts/frame/shift';
import { EditTicketDialog, NewTicketDialog } from '@features/tickets/editing/ticket-dialogs';
import { PreloadDialog } from '@features/tickets/preloads/preload-dialog';
import { fetchPreloads, preloadLabel, preloadOf } from '@features/tickets/preloads/preloads';
import type { Ticket, TicketProps } from '@features/tickets/statuses/ticket-status';
import { countedLoads, loadsOfSameNumber, unitOfMeasureQuantityTotal } from '@lib/hauling/tickets';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { countOf, pluralize } from '@lib/text/pluralize';
import type { Maybe } from '@lib/values/presence';
import { useFormatDateTime } from '@platform/time/use-format-date-time';
import { materialTransactionIncludes } from '@records/tickets/material-transaction-includes';
import { UOM_OPTIONS } from '@records/tickets/uom-options';
import { zoneOf } from '@records/zones/zone-of';
import { SessionUser } from '@session/user/session-user';
import { Badge } from '@ui/badges/badge';
import { Btn } from '@ui/buttons/btn';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Card } from '@ui/cards/card';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { MenuItem } from '@ui/overlays/menu';
import { StatusBadge } from '@ui/status/status-badge';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

interface Props {
  /** The working shift. */
  shift: Shift;
  brokerId: Maybe<string>;
  /** Whether the user can enter, edit and preload tickets. */
  canEdit: boolean;
  /** The page that a ticket's row opens. */
  linkOf?: (ticket: Ticket) => LinkTarget;
  afterChange?: () => void;
}

type OpenDialog = { kind: 'new' } | { kind: 'edit' | 'preload'; ticket: Ticket };

function* fetchTickets(shift: Shift): Flow<readonly Ticket[]> {
  const tickets = yield* shift.use(QueryAll).perform('material-transaction', {
    filter: { tender_job_schedule_shift: shift.id },
    include: materialTransactionIncludes,
    sort: 'transaction-at',
  });
  yield* fetchPreloads(
    shift.app,
    tickets.map(({ id }) => id),
  );

  return tickets.filter((ticket) => ticket.isNotInvalidated);
}

/** Sums up the tickets that count as loads. Voided and rejected tickets stay in the list, but do not count. */
function totalsOf(listed: readonly Ticket[]): string {
  const tickets = countedLoads(listed);
  const totals = UOM_OPTIONS.flatMap((unit) => {
    const total = unitOfMeasureQuantityTotal(tickets, unit);
    return total > 0 ? quantityText(total, unit) : [];
  });

  return joinPresent([countOf(tickets.length, 'ticket'), ...totals], ' · ');
}

/** Returns "" if the quantity is not known. */
function quantityText(quantity: Maybe<number>, unit: Maybe<string>): string {
  const amount = formatNumber(quantity, { precision: 2 });

  return amount && joinPresent([amount, unit && pluralize(unit.toLowerCase())], ' ');
}

/** The card of the loads that a shift hauled. */
export const ShiftTickets = observer(function ShiftTickets({
  shift,
  brokerId,
  canEdit,
  linkOf,
  afterChange,
}: Props) {
  const { isMemberOfBranch } = useService(SessionUser);
  const [dialog, setDialog] = useState<OpenDialog | null>(null);
  const tickets = useComputedTask(shift, fetchTickets);
  useRefreshWhileShown(tickets);
  const twins = loadsOfSameNumber(tickets.value ?? []);

  const onClose = () => setDialog(null);
  function afterSave() {
    onClose();
    tickets.retry();
    afterChange?.();
  }

  return (
    <Card
      title="All Transactions for Shift"
      subtitle={tickets.value && totalsOf(tickets.value)}
      icon="material-transaction"
      actions={
        canEdit ? (
          <Btn size="sm" icon="plus" onClick={() => setDialog({ kind: 'new' })}>
            New Ticket
          </Btn>
        ) : (
          (isMemberOfBranch || shift.truckerCanCreateMaterialTransactions) && (
            <BtnLinkTo to="~material-transactions.new" size="sm" icon="plus">
              New Ticket
            </BtnLinkTo>
          )
        )
      }
    >
      <LoadedList
        aria-label="Tickets of the shift"
        from={tickets}
        empty={{ title: 'No tickets yet', isCompact: true }}
      >
        {(ticket) => (
          <TicketItem
            ticket={ticket}
            link={linkOf?.(ticket)}
            hasTwin={twins.has(ticket)}
            isFinal={ticket.status === 'accepted' && !isMemberOfBranch}
            onOpen={canEdit ? (kind) => setDialog({ kind, ticket }) : undefined}
          />
        )}
      </LoadedList>

      {dialog?.kind === 'new' && <NewTicketDialog shiftId={shift.id} {...{ afterSave, onClose }} />}
      {dialog?.kind === 'edit' && (
        <EditTicketDialog ticketId={dialog.ticket.id} afterDelete={afterSave} {...{ afterSave, onClose }} />
      )}
      {dialog?.kind === 'preload' && <PreloadDialog ticket={dialog.ticket} {...{ brokerId, onClose }} />}
    </Card>
  );
});

const TicketItem = observer(function TicketItem({
  ticket,
  link,
  hasTwin,
  isFinal,
  onOpen,
}: TicketProps & {
  link?: LinkTarget;
  hasTwin: boolean;
  isFinal: boolean;
  onOpen?: (kind: 'edit' | 'preload') => void;
}) {
  const formatDateTime = useFormatDateTime();
  const preload = preloadOf(ticket);
  const quantities = ticket.materialUnitOfMeasureQuantities.map((each) =>
    quantityText(each.quantity, each.unitOfMeasureName),
  );

  return (
    <ListItem
      link={link}
      title={joinPresent([ticket.ticketNumber ?? 'No number', ...quantities], ' · ')}
      subtitle={joinPresent(
        [
          formatDateTime(ticket.transactionAt, 'LT', { timeZone: zoneOf(ticket) }),
          ticket.materialType?.name,
          preload && `Preloaded on ${preloadLabel(preload)}`,
        ],
        ' · ',
      )}
      aside={
        <>
          {hasTwin && <Badge tone="red">Same number</Badge>}
          <StatusBadge status={ticket.isVoided ? 'voided' : ticket.status} />
        </>
      }
      menu={
        onOpen && (
          <>
            {!isFinal && (
              <MenuItem icon="edit" onClick={() => onOpen('edit')}>
                Edit
              </MenuItem>
            )}
            <MenuItem icon="trailer" onClick={() => onOpen('preload')}>
              {preload ? 'Edit Preload' : 'Mark as Preloaded'}
            </MenuItem>
          </>
        )
      }
    />
  );
});
