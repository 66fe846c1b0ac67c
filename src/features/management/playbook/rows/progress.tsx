import { ProgressBar } from '@ui/loading/progress-bar';

interface Props {
  label: string;
  /** 1 is done. */
  fraction: number | null | undefined;
  /** How much of the time has gone, to compare. */
  timeSpent?: number | null;
}

/** How far an objective or a key result has come: a bar with its figure. */
export function Progress({ label, fraction, timeSpent = null }: Props) {
  const percentage = Math.round((fraction ?? 0) * 100);

  return (
    <div className="flex items-center gap-2">
      <div className="relative w-20">
        <ProgressBar label={`Progress of ${label}`} isLabelHidden value={percentage} />
        {timeSpent !== null && (
          <span
            title="Today"
            style={{ left: `${Math.min(Math.max(timeSpent, 0), 1) * 100}%` }}
            className="absolute -inset-y-1 w-px bg-ink"
          />
        )}
      </div>
      <span className="w-10 text-right text-[0.8125rem] tabular-nums">{percentage}%</span>
    </div>
  );
}
