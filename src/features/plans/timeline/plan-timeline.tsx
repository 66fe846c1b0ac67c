import type { RecordOf } from '@core/store/record-types';
import { formatNumber } from '@lib/numbers/format-number';
import { joinPresent } from '@lib/text/join';
import { useFormatRange } from '@platform/time/use-format-date-time';
import { conceptOf } from '@records/plans/segments/plan-concept';
import { zoneOf } from '@records/zones/zone-of';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';

interface Props {
  /** The plan with its segments loaded. */
  plan: RecordOf<'job-production-plan'>;
  className?: string;
}

/** Draws a plan's segments side by side. A longer segment is wider, and shows its text if there is room. */
export const PlanTimeline = observer(function PlanTimeline({ plan, className }: Props) {
  const formatRange = useFormatRange();

  const segments = conceptOf(plan).segments.filter(({ segment }) => segment.plannedMinutes);
  if (segments.length === 0) return null;

  return (
    <ol aria-label="Timeline" className={cn('flex gap-0.5 [print-color-adjust:exact]', className)}>
      {segments.map(({ segment, startTime, endTime, isProductive, quantityPerHour }) => {
        const name = segment.description || (isProductive ? 'Production' : 'Pause');
        const rate = quantityPerHour
          ? `${formatNumber(quantityPerHour, { precision: 0 })} tons an hour`
          : null;
        const span = formatRange(startTime, endTime, { timeZone: zoneOf(plan) });
        const summary = joinPresent([name, span, rate], ' · ');

        return (
          <li
            key={segment.clientId}
            aria-label={summary}
            title={summary}
            className="@container min-w-1 basis-0"
            style={{ flexGrow: segment.plannedMinutes ?? 0 }}
          >
            <div className={cn('h-2 rounded-full', isProductive ? 'bg-accent' : 'bg-line-strong')} />
            <div className="mt-1.5 hidden pr-2 text-xs @min-[7.5rem]:block">
              <p className="truncate font-medium">{name}</p>
              <p className="text-balance text-ink-subtle">{span}</p>
            </div>
          </li>
        );
      })}
    </ol>
  );
});
