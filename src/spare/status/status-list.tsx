import { humanize } from '@lib/text/casing';
import { TIME_CARD_STATUSES } from '@records/time-cards/time-card-statuses';
import { StatusBadge } from '@ui/status/status-badge';
import { cn } from '@ui/theme/cn';

interface StatusListProps {
  /** How many records have each status. */
  counts: Readonly<Record<string, number>>;
  /** These statuses always show, and come first in this order. By default, they are those of a time card. */
  alwaysShow?: readonly string[];
  /** Also lists further statuses from `counts` that no record has. */
  showAll?: boolean;
  className?: string;
}

/** Shows how many of some records have each status. */
export function StatusList({ counts, alwaysShow = TIME_CARD_STATUSES, showAll, className }: StatusListProps) {
  const statuses = new Set([
    ...alwaysShow,
    ...Object.keys(counts).filter((status) => showAll || counts[status]),
  ]);

  return (
    <ul className={cn('flex flex-wrap gap-1.5', className)}>
      {[...statuses].map((status) => (
        <li key={status} className="flex">
          <StatusBadge status={status} variant={counts[status] ? 'soft' : 'outline'}>
            {humanize(status)} <span className="ml-0.5 font-semibold">{counts[status] ?? 0}</span>
          </StatusBadge>
        </li>
      ))}
    </ul>
  );
}
