import { Icon } from '@ui/icons/icon';
import { cn } from '@ui/theme/cn';

interface Props<Step> {
  steps: readonly { value: Step; label: string }[];
  currentStep: Step;
  /** Lets the user go back to a finished step. */
  onSelect?: (step: Step) => void;
}

/** Shows the current step of a form with several steps. On a phone, only that step has its name. */
export function StepsIndicator<Step>({ steps, currentStep, onSelect }: Props<Step>) {
  const current = steps.findIndex(({ value }) => value === currentStep);

  return (
    <ol aria-label="Steps" className="flex items-center gap-2">
      {steps.map(({ value, label }, index) => (
        <li
          key={label}
          aria-current={index === current ? 'step' : undefined}
          className="flex items-center gap-2 not-last:grow not-last:after:grow not-last:after:border-t not-last:after:border-line-strong"
        >
          <button
            type="button"
            disabled={!onSelect || index >= current}
            className="flex min-h-control-sm items-center gap-2 rounded-control font-medium enabled:cursor-pointer"
            onClick={() => onSelect?.(value)}
          >
            <span
              className={cn(
                'flex size-6 shrink-0 items-center justify-center rounded-full text-xs',
                index < current && 'bg-accent-soft text-accent-ink',
                index === current && 'bg-accent text-on-accent',
                index > current && 'border border-line-strong text-ink-subtle',
              )}
            >
              {index < current ? <Icon name="check" size="sm" label="Done" /> : index + 1}
            </span>
            <span className={cn(index !== current && 'text-ink-subtle max-sm:sr-only')}>{label}</span>
          </button>
        </li>
      ))}
    </ol>
  );
}
