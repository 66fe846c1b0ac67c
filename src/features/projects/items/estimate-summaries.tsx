import type { RecordOf } from '@core/store/record-types';
import { formatInUnit, ratioOf } from '@features/projects/figures/figure-formats';
import { floatEqual } from '@lib/numbers/arithmetic';
import { formatNumber } from '@lib/numbers/format-number';
import { formatQuantity } from '@lib/numbers/format-quantity';
import { capitalize } from '@lib/text/casing';
import { MISSING, type Maybe } from '@lib/values/presence';
import type { RevenueItemEstimates } from '@records/project-estimates/effective-estimates';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import { distributedQuantityOf } from './project-revenue-items';

interface HeaderProps {
  /** What is estimated, such as "quantity". */
  attr: string;
  onClick: () => void;
  /** Shows between the name and the button. */
  children?: ReactNode;
}

export function EstimateHeader({ attr, onClick, children }: HeaderProps) {
  return (
    <span className="flex items-center gap-2">
      {capitalize(attr)} Estimate
      {children}
      <button
        type="button"
        aria-label={`manage ${attr} estimates`}
        className="link cursor-pointer font-semibold touch:-my-3 touch:min-h-11"
        onClick={onClick}
      >
        manage
      </button>
    </span>
  );
}

interface SummaryProps {
  entry: Maybe<RevenueItemEstimates>;
  unitOfMeasure: Maybe<RecordOf<'unit-of-measure'>>;
}

/** Shows the quantity. If the phases do not have all of it, this also shows how much they have. */
export const RevenueItemQuantityEstimateSummary = observer(function RevenueItemQuantityEstimateSummary({
  entry,
  unitOfMeasure,
}: SummaryProps) {
  const mean = entry?.project_revenue_item_quantity_estimate_estimate?.mean;
  const distributed = distributedQuantityOf(entry);
  const share = formatNumber(ratioOf(distributed, mean), { format: '0,0%' }) || MISSING;

  return (
    <>
      <span className="uppercase">{formatInUnit(mean, unitOfMeasure)}</span>
      {mean != null && !floatEqual(mean, distributed) && (
        <span className="block text-xs font-normal tracking-normal text-ink-subtle">
          {share} ({formatQuantity(distributed)}) dist
        </span>
      )}
    </>
  );
});
