import { formatDollars } from '@features/projects/figures/figure-formats';

interface Props {
  revenue: number;
  itemRevenue: number;
  /** What follows the second amount. */
  note: string;
}

/** What the phases come to, and beneath it what the revenue items do, of which the phases may have been given less or more. */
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
