import type { Seen } from '@data/persistence/recheck';
import { StatusChangeForm } from '@features/record-controls/status-changes/status-change-form';
import { statusAction } from '@lib/labels/status-labels';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { isEditableStatus } from '@records/time-cards/time-card-statuses';
import { zoneOf } from '@records/zones/zone-of';
import { Btn } from '@ui/buttons/btn';
import { Checkbox } from '@ui/inputs/checkbox';
import { ModeBar } from '@ui/page/mode-bar';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type ApprovalsState, cardsAsShown } from './approvals-state';
import { CardGaps } from './card-gaps';
import type { ApprovalCard } from './records/approval-card';

const ACTIONS: { newStatus: string; suits: (card: Seen<ApprovalCard>) => boolean }[] = [
  { newStatus: 'submitted', suits: ({ status }) => isEditableStatus(status) },
  { newStatus: 'unsubmitted', suits: ({ status }) => status === 'submitted' },
  { newStatus: 'rejected', suits: ({ status }) => status === 'submitted' },
  { newStatus: 'approved', suits: ({ status }) => status === 'submitted' },
  { newStatus: 'unapproved', suits: ({ canUnapprove }) => canUnapprove },
];

/** The question names up to five cards. For more, it says how many there are. */
const MOST_NAMED = 5;

/** Shows what the user can do with the ticked cards. Each action applies only to the cards that allow it. */
export const BulkActions = observer(function BulkActions({ state }: { state: ApprovalsState }) {
  const [chosen, setChosen] = useState<{
    newStatus: string;
    shown: ReturnType<typeof cardsAsShown>;
    names?: string;
  }>();
  const formatWhen = useFormatWhen();
  const selected = state.selectedTimeCards;
  const toInvoice = selected.filter(({ isToBeBilled }) => isToBeBilled);

  const nameOf = (card: Seen<ApprovalCard>) =>
    joinPresent(
      [
        card.jobScheduleShift?.assignment.driver_name,
        card.jobScheduleShift?.jobProductionPlanJobName,
        formatWhen(card.startAt, { timeZone: zoneOf(card), isDayOnly: true }),
        card.totalHours != null && `${formatNumber(card.totalHours, { precision: 2 })} hours`,
      ],
      ', ',
    );
  const namesOf = (cards: readonly Seen<ApprovalCard>[]) =>
    cards.length > MOST_NAMED ? undefined : cards.map(nameOf).join(' · ');

  return (
    <>
      {selected.length > 0 && (
        <ModeBar label="Selected time cards" onDone={state.selection.clear}>
          <span className="font-medium">{selected.length} selected</span>
          {ACTIONS.map(({ suits, newStatus }) => {
            const cards = selected.filter(suits);

            return (
              cards.length > 0 && (
                <Btn
                  key={newStatus}
                  variant={newStatus === 'approved' ? 'primary' : 'secondary'}
                  onClick={() => setChosen({ newStatus, shown: cardsAsShown(cards), names: namesOf(cards) })}
                >
                  {statusAction(newStatus)} {cards.length}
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
          <CardGaps
            cards={state.filteredTimeCards.filter(
              (card) => state.selection.has(card) && (card.status === 'submitted' || card.isToBeBilled),
            )}
          />
        </ModeBar>
      )}
      {chosen && (
        <StatusChangeForm
          action={`${statusAction(chosen.newStatus)} ${countOf(chosen.shown.size, 'Time Card')}`}
          description={chosen.names}
          submittingLabel={`Saving ${state.triedCount} of ${chosen.shown.size}`}
          submit={({ comment }) => state.changeStatusTask.perform(chosen.newStatus, chosen.shown, comment)}
          onClose={() => setChosen(undefined)}
        />
      )}
    </>
  );
});
