import { CustomerPicker } from '@features/record-controls/pickers/organization-pickers';
import type { TicketProps } from '@features/tickets/statuses/ticket-status';
import type { Maybe } from '@lib/values/presence';
import { Btn } from '@ui/buttons/btn';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';

/** Names the buyer of a load, if that is not the customer of the job. */
export const TicketSalesCustomer = observer(function TicketSalesCustomer({
  ticket,
  brokerId,
}: TicketProps & { brokerId: Maybe<string> }) {
  const [showSalesCustomerForm, setShowSalesCustomerForm] = useState(Boolean(ticket.salesCustomerId));
  const field = useAutosaveField(ticket, 'salesCustomerId', { label: 'Customer' });

  if (!showSalesCustomerForm && !ticket.salesCustomerId)
    return (
      <Btn size="xs" onClick={() => setShowSalesCustomerForm(true)}>
        Set Sales Customer
      </Btn>
    );

  return (
    <CustomerPicker {...field} branchId={brokerId} size="sm" className="max-w-sm" isLabelHidden isClearable />
  );
});
