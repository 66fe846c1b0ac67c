import { ProgressBar as AriaProgressBar, Label } from 'react-aria-components';
import { cn } from '../theme/cn';
import type { Tone } from '../theme/tone';

interface ProgressBarProps {
  label: string;
  isLabelHidden?: boolean;
  /** Null if nobody knows how much work there is. */
  value: number | null;
  max?: number;
  /** Shown in place of the percentage: "12 of 40". */
  valueLabel?: string;
  tone?: Tone;
  className?: string;
}

export function ProgressBar({
  label,
  isLabelHidden,
  value,
  max = 100,
  valueLabel,
  tone = 'accent',
  className,
}: ProgressBarProps) {
  return (
    <AriaProgressBar
      value={value ?? 0}
      maxValue={max || 1}
      valueLabel={valueLabel}
      isIndeterminate={value === null}
      data-tone={tone}
      className={cn('grid grid-cols-1 gap-1.5 [print-color-adjust:exact]', className)}
    >
      {({ percentage, valueText }) => (
        <>
          <div
            className={cn('flex justify-between gap-3 text-xs text-ink-muted', isLabelHidden && 'sr-only')}
          >
            <Label className="min-w-0">{label}</Label>
            <span className="font-medium text-ink">{valueText}</span>
          </div>
          <div className="h-1.5 overflow-hidden rounded-full bg-pressed">
            <div
              style={{ width: `${percentage ?? 100}%` }}
              className={cn(
                'h-full rounded-full bg-tone transition-[width]',
                value === null && 'animate-pulse',
              )}
            />
          </div>
        </>
      )}
    </AriaProgressBar>
  );
}
