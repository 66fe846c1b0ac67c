import { Icon } from '@ui/icons/icon';
import { Spinner } from '@ui/loading/spinner';
import { cn } from '@ui/theme/cn';
import type { SaveState } from './input-props';

const MARKS = {
  idle: null,
  saving: (
    <>
      <Spinner size="xs" label={null} />
      Saving
    </>
  ),
  saved: (
    <>
      <Icon name="check" size="xs" tone="green" />
      Saved
    </>
  ),
  failed: (
    <>
      <Icon name="exclamation-circle" size="xs" />
      Not saved
    </>
  ),
};

/** The quiet word beside an editor that saves at once. It is always present, so that changes are announced. */
export function SaveMark({ state }: { state: SaveState }) {
  return (
    <output
      className={cn(
        'inline-flex min-h-4 shrink-0 items-center gap-1 text-xs font-normal',
        state === 'failed' ? 'text-danger-ink' : 'text-ink-subtle',
      )}
    >
      {MARKS[state]}
    </output>
  );
}
