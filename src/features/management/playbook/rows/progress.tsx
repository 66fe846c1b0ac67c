import { ProgressBar } from '@ui/loading/progress-bar';

interface Props {
  label: string;
  /** 1 means done. */
  fraction: number | null | undefined;
  /** How much of the time has passed, from 0 to 1. Shown for comparison. */
  timeSpent?: number | null;
}

/** Shows the progress of an objective or a key result, as a bar and in percent. */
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
