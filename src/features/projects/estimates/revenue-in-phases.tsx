import { formatDollars } from '@features/projects/figures/figure-formats';

interface Props {
  revenue: number;
  itemRevenue: number;
  /** A note after the second amount. */
  note: string;
}

/** Shows the revenue of the phases. If the revenue items have another total, that shows below. */
export function RevenueInPhases({ revenue, itemRevenue, note }: Props) {
  return (
    <>
      {formatDollars(revenue)}
      {Math.round(revenue) !== Math.round(itemRevenue) && (
        <span className="block text-xs font-normal text-ink-subtle">
          {formatDollars(itemRevenue)} {note}
        </span>
      )}
    </>
  );
}
