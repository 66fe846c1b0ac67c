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

/** Says whether a value was saved. It is always on the page, because screen readers announce only its changes. */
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
