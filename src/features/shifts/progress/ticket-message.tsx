import type { Maybe } from '@lib/values/presence';
import { AlertBox } from '@ui/alerts/alert-box';
import { observer } from 'mobx-react-lite';

interface Props {
  /** A working shift, or a light copy of one. */
  shift: {
    cancelledAt: Maybe<Date>;
    isExpectingMaterialTransactions: Maybe<boolean>;
    expectingMaterialTransactionsMessage: Maybe<string>;
  };
}

/** Shows the office's message to the driver about a shift's tickets. Shows nothing if the shift expects no tickets. */
export const TicketMessage = observer(function TicketMessage({ shift }: Props) {
  const { cancelledAt, isExpectingMaterialTransactions, expectingMaterialTransactionsMessage } = shift;

  return (
    !cancelledAt &&
    isExpectingMaterialTransactions &&
    expectingMaterialTransactionsMessage && (
      <AlertBox tone="blue" title="Tickets" className="whitespace-pre-line">
        {expectingMaterialTransactionsMessage}
      </AlertBox>
    )
  );
});
