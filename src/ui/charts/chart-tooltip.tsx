import { cn } from '@ui/theme/cn';
import type { Plot } from './chart';

interface Props {
  plot: Plot;
  x: number;
  /** The first line is the title. */
  lines: readonly string[];
}

const GAP = 10;

/** Opens towards the side with more room. Draw it last, so that it covers the marks. */
export function ChartTooltip({ plot, x, lines: [title, ...lines] }: Props) {
  const opensLeft = x > plot.width / 2;

  return (
    <foreignObject
      x={opensLeft ? 0 : x + GAP}
      width={Math.max((opensLeft ? x : plot.width - x) - GAP, 0)}
      height={plot.height}
      className="pointer-events-none overflow-visible"
    >
      <div
        role="tooltip"
        className={cn(
          'mt-2 w-fit max-w-64 rounded-control border bg-raised px-2.5 py-1.5 text-xs/5 text-ink-muted shadow-overlay',
          opensLeft && 'ml-auto',
        )}
      >
        <p className="font-semibold text-ink">{title}</p>
        {lines.map((text) => (
          <p key={text}>{text}</p>
        ))}
      </div>
    </foreignObject>
  );
}
