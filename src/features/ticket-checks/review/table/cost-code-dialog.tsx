import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { QueryAll } from '@data/loading/query-all';
import { asShown, recheck, type Seen } from '@data/persistence/recheck';
import { CostCodeAllocationForm } from '@features/record-controls/cost-code-allocations/cost-code-allocation-form';
import { CostCodesSelect } from '@features/record-controls/pickers/cost-codes-select';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { compact, type Maybe } from '@lib/values/presence';
import type { UserSourcedTicket } from '@records/user-sourced-tickets/user-sourced-ticket';
import { AlertBox } from '@ui/alerts/alert-box';
import { followUp } from '@ui/forms/follow-up';
import { FormDialog } from '@ui/forms/form-dialog';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { jobOf, jobShiftOf } from '../listed-ticket';
import { idBatches, TicketLoader } from '../ticket-loader';

interface Props {
  transactions: readonly Seen<UserSourcedTicket>[];
  afterSave: () => void;
  onClose: () => void;
}

const projectIdOf = (ticket: Seen<UserSourcedTicket>) => jobOf(ticket)?.jobProductionPlan?.projectId;
const costCodesOf = ({ materialTransactionCostCodeAllocation: allocation }: Seen<UserSourcedTicket>) =>
  allocation?.costCodeIdsViaDetails?.join(',');

/**
 * Returns the project and the customer whose cost codes the dialog offers. All tickets must have the same project and customer.
 */
function scopeOf(tickets: readonly Seen<UserSourcedTicket>[]) {
  const projectIds = tickets.map(projectIdOf);
  const projects = uniq(compact(projectIds));
  const customers = uniq(compact(tickets.map((ticket) => jobOf(ticket)?.customerId)));
  const errors = [
    projects.length === 0 && 'No associated project',
    customers.length === 0 && 'No associated customer',
    projectIds.some((id) => !id) && 'includes transactions without associated project',
    projects.length > 1 && 'includes transactions from multiple projects',
    customers.length > 1 && 'includes transactions from multiple customers',
  ].filter((message) => message !== false);

  return { errors, projectId: errors.length > 0 ? null : projects[0], customerId: customers[0] };
}

/** Charges the whole cost of the selected tickets to one cost code. */
export const CostCodeDialog = observer(function CostCodeDialog({ transactions, afterSave, onClose }: Props) {
  const loader = useService(TicketLoader);
  const { errors, ...scope } = scopeOf(transactions);

  const [shown] = useState(() =>
    asShown(transactions, (ticket) => ({
      status: ticket.status,
      projectId: projectIdOf(ticket),
      costCodes: costCodesOf(ticket),
    })),
  );

  // A ticket that an earlier try has saved was changed by this user, and not by a colleague.
  const triedCodes = useRef<Maybe<string>[]>([]);

  function* reload(): Flow<UserSourcedTicket[]> {
    const tickets: UserSourcedTicket[] = [];
    for (const id of idBatches([...shown.keys()].map((each) => ({ id: each }))))
      tickets.push(...(yield* loader.query({ id })));
    return tickets;
  }

  const form = useForm({
    model: useFormValues({ costCodeId: '' }),
    rules: () => ({ costCodeId: validates.presence() }),
    *submit({ costCodeId }): Flow {
      const tickets = yield* recheck(loader, shown, {
        noun: 'ticket',
        load: reload,
        whyNot: (ticket, before) =>
          (ticket.status !== before.status && ticket.status) ||
          (projectIdOf(ticket) !== before.projectId && 'on another project') ||
          (costCodesOf(ticket) !== before.costCodes &&
            !triedCodes.current.includes(costCodesOf(ticket)) &&
            'charged to another cost code'),
      });
      if (tickets.length === 0) return;
      triedCodes.current.push(costCodeId);

      // Loads the existing allocations first. The form would otherwise create a second one for the same ticket.
      for (const id of idBatches(tickets))
        yield* loader.use(QueryAll).perform('material-transaction', {
          filter: { id },
          include: 'material-transaction-cost-code-allocation.material-transaction',
        });

      const allocation = new CostCodeAllocationForm(loader.app, {
        subjectModelName: 'material-transaction',
        subjectIds: tickets.map(({ id }) => id),
        nameOf: (id) =>
          `Ticket ${tickets.find((ticket) => ticket.id === id)?.ticketNumber ?? 'without a number'}`,
      });
      allocation.addSelectedCostCodeToDetails(costCodeId);
      yield* allocation.saveTask.perform();
    },
    *afterSubmit(): Flow {
      yield* followUp(loader, reload);
      onClose();
      afterSave();
    },
  });

  const namesOf = (read: (ticket: Seen<UserSourcedTicket>) => string | null | undefined) =>
    uniq(compact(transactions.map(read))).join(', ');
  const allocations = namesOf(costCodesOf);

  return (
    <FormDialog
      form={form}
      submitLabel="Save"
      title={`Cost Code of ${countOf(transactions.length, 'Ticket')}`}
      description={namesOf((ticket) => jobShiftOf(ticket)?.jobProductionPlanJobName)}
      onClose={onClose}
    >
      <p className="text-ink-muted">{namesOf((ticket) => ticket.materialTypeDisplayName)}</p>
      {errors.length > 0 && (
        <AlertBox tone="red" title="This selection cannot share a cost code">
          <ul>
            {errors.map((message) => (
              <li key={message}>{message}</li>
            ))}
          </ul>
        </AlertBox>
      )}
      {allocations.includes(', ') && (
        <AlertBox>These tickets are charged to different cost codes now. Saving replaces them all.</AlertBox>
      )}
      <CostCodesSelect {...form.field('costCodeId', { label: 'Cost code' })} {...scope} />
    </FormDialog>
  );
});
