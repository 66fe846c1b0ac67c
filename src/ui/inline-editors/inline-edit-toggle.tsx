import { useService } from '@core/services/use-service';
import { FlashMessages } from '@platform/flash/flash-messages';
import { Icon } from '@ui/icons/icon';
import { firstControlIn } from '@ui/inputs/first-control';
import { DO_NOT_EXPORT } from '@ui/tables/do-not-export';
import { cn } from '@ui/theme/cn';
import { type ReactNode, useEffect, useRef, useState } from 'react';
import { ClosesByEscape } from './closes-by-escape';

interface Props {
  label: string;
  /** What shows while the value is not being edited. */
  display: ReactNode;
  /** Shows if `display` is empty. */
  blankLabel?: string;
  isDisabled?: boolean;
  children: (close: () => void) => ReactNode;
}

/**
 * Shows a value, which becomes an editor when the user presses it. Escape closes the editor. If that would lose something, the
 * user is asked first.
 */
export function InlineEditToggle({ label, display, blankLabel = 'Not set', isDisabled, children }: Props) {
  const flashMessages = useService(FlashMessages);
  const [mode, setMode] = useState<'showing' | 'editing' | 'closed'>('showing');
  const frame = useRef<HTMLDivElement>(null);
  const close = () => setMode('closed');

  useEffect(() => {
    if (mode !== 'showing') firstControlIn(frame.current)?.focus();
  }, [mode]);

  function edit() {
    if (isDisabled) flashMessages.warning('Not editable');
    else setMode('editing');
  }

  return (
    <div ref={frame} className="min-w-0">
      {mode === 'editing' ? (
        <ClosesByEscape onClose={close}>{children(close)}</ClosesByEscape>
      ) : (
        <button
          type="button"
          className="group -mx-1.5 flex min-h-control-sm max-w-full cursor-pointer items-center gap-2 rounded-control px-1.5 py-0.5 text-left hover:bg-hover"
          onClick={edit}
        >
          <span className={cn(DO_NOT_EXPORT, 'sr-only')}>Edit {label}: </span>
          <span className={cn('min-w-0 wrap-anywhere', typeof display === 'string' && 'whitespace-pre-line')}>
            {display || display === 0 ? (
              display
            ) : (
              <span className={cn(DO_NOT_EXPORT, 'text-ink-subtle print:hidden')}>{blankLabel}</span>
            )}
          </span>
          <Icon
            name={isDisabled ? 'lock' : 'edit'}
            size="sm"
            className="text-ink-subtle opacity-60 group-hover:opacity-100 print:hidden"
          />
        </button>
      )}
    </div>
  );
}
