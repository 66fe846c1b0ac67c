import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { countOf } from '@lib/text/pluralize';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { ModeBar } from '@ui/page/mode-bar';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { ApprovalsState } from './approvals-state';
import { ApprovalCard } from './records/approval-card';

const ACTIONS = [
  { verb: 'Submit', newStatus: 'submitted', from: ['editing', 'rejected'] },
  { verb: 'Unsubmit', newStatus: 'unsubmitted', from: ['submitted'] },
  { verb: 'Reject', newStatus: 'rejected', from: ['submitted'] },
  { verb: 'Approve', newStatus: 'approved', from: ['submitted'] },
  { verb: 'Unapprove', newStatus: 'unapproved', from: ['approved'] },
];

/** Each action takes those of the ticked cards that its status suits. */
export const BulkActions = observer(function BulkActions({ state }: { state: ApprovalsState }) {
  const [chosen, setChosen] = useState<{ verb: string; newStatus: string; cards: ApprovalCard[] }>();
  const selected = state.selectedTimeCards;
  const inStatus = (statuses: string[]) => selected.filter(({ status }) => statuses.includes(status ?? ''));
  const toInvoice = inStatus(['approved']).filter((card) => !card.isInvoiced);

  return (
    <>
      {selected.length > 0 && (
        <ModeBar label="Selected time cards" onDone={() => (state.ticked = [])}>
          <span className="font-medium">{selected.length} selected</span>
          {ACTIONS.map(({ from, ...action }) => {
            const cards = inStatus(from);

            return (
              cards.length > 0 && (
                <Btn
                  key={action.verb}
                  variant={action.verb === 'Approve' ? 'primary' : 'secondary'}
                  onClick={() => setChosen({ ...action, cards })}
                >
                  {action.verb} {cards.length}
                </Btn>
              )
            );
          })}
          {toInvoice.length > 0 && (
            <>
              <Btn
                icon="invoice"
                isPending={state.generateInvoicesTask.isRunning}
                onClick={() => state.generateInvoicesTask.start(toInvoice)}
              >
                Generate Invoices for {toInvoice.length}
              </Btn>
              <Checkbox
                label="Mark as invoiceable first"
                value={state.explicitIsInvoiceableWhenApproved}
                onChange={(isOn) => (state.explicitIsInvoiceableWhenApproved = isOn)}
              />
            </>
          )}
        </ModeBar>
      )}
      {chosen && (
        <StatusChangeForm
          action={`${chosen.verb} ${countOf(chosen.cards.length, 'Time Card')}`}
          submit={({ comment }) => state.changeStatusTask.perform(chosen.newStatus, chosen.cards, comment)}
          onClose={() => setChosen(undefined)}
        />
      )}
    </>
  );
});
