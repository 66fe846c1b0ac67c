import { useRoute } from '@core/router/use-route';
import { Checkbox } from '@ui/inputs/checkbox';
import { observer } from 'mobx-react-lite';
import type { billedLinesOf } from './billed-cards';
import { InvoiceBodyRoute } from './screens/invoice-body.route';

type Line = ReturnType<typeof billedLinesOf>[number];

/** A credit has an amount too, and counts in the total. */
const hasAmount = ({ amount }: Line) => Boolean(amount);

/** Lines without an amount are listed on request, and never on paper. */
export function useListedLines(): (lines: readonly Line[]) => readonly Line[] {
  const { screen, isPrintingRequested } = useRoute(InvoiceBodyRoute);
  const listsAll = screen.showZeroAmountLineItems && !isPrintingRequested;

  return (lines) => (listsAll ? lines : lines.filter(hasAmount));
}

export const AllLinesCheckbox = observer(function AllLinesCheckbox({ lines }: { lines: readonly Line[] }) {
  const { screen, isPrintingRequested } = useRoute(InvoiceBodyRoute);

  return (
    !isPrintingRequested &&
    !lines.every(hasAmount) && (
      <Checkbox
        className="print:hidden"
        label="Show lines without an amount"
        value={screen.showZeroAmountLineItems}
        onChange={(isOn) => (screen.showZeroAmountLineItems = isOn)}
      />
    )
  );
});
