import { useWayBack } from '@ui/focus/way-back';
import { Icon } from '@ui/icons/icon';
import { CONTROL, CONTROL_BUTTON, controlBox } from '@ui/inputs/control-styles';
import type { ControlAttributes } from '@ui/inputs/field';
import type { ControlSize } from '@ui/inputs/input-props';
import { Popover } from '@ui/overlays/popover';
import { cn } from '@ui/theme/cn';
import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useRef,
  useState,
} from 'react';
import { flushSync } from 'react-dom';
import { isCharacter } from './use-active-row';

interface Props {
  control: ControlAttributes;
  label: string;
  size?: ControlSize;
  /** The current choice; without one, `blankLabel` shows. */
  display: ReactNode;
  blankLabel: string;
  icon?: ReactNode;
  /** Opens the panel as soon as the control appears. */
  isInitiallyOpen?: boolean;
  onClear?: () => void;
  onOpen?: () => void;
  onClose?: () => void;
  /** Makes the panel as wide as its content, instead of as wide as the control. */
  isPanelWide?: boolean;
  /** Draws the panel. Called only while it is open, so that a closed select need not compute its options. */
  children: (panel: { close: () => void; initialSearch: string }) => ReactNode;
}

/** A control that shows a choice and opens a panel to change it. */
export function SelectShell(props: Props) {
  const { control, label, display, blankLabel, icon, onClear, children } = props;
  const panelId = useId();
  const box = useRef<HTMLDivElement>(null);
  const trigger = useRef<HTMLButtonElement>(null);
  const [opening, setOpening] = useState<{ initialSearch: string; width: number } | null>(null);
  const goBack = useWayBack(!!opening);

  // While the control saves a choice, it is disabled, and the box around it has the focus. Return the focus afterwards.
  useEffect(() => {
    if (!control.disabled && document.activeElement === box.current) trigger.current?.focus();
  }, [control.disabled]);

  function open(initialSearch = '') {
    // Safari does not focus a clicked button. Focus it here, so that the focus returns to it when the panel closes.
    trigger.current?.focus();
    setOpening({ initialSearch, width: box.current?.offsetWidth ?? 0 });
    props.onOpen?.();
  }

  const openAtFirst = useEffectEvent(() => {
    if (props.isInitiallyOpen) open();
  });
  useEffect(() => openAtFirst(), []);

  function close() {
    setOpening(null);
    props.onClose?.();
  }

  function onKeyDown(event: KeyboardEvent) {
    if (event.key === 'ArrowDown' || event.key === 'ArrowUp') open();
    else if (isCharacter(event)) open(event.key);
    else if (onClear && (event.key === 'Backspace' || event.key === 'Delete')) onClear();
    else return;

    event.preventDefault();
  }

  /** Closes the panel when the user presses Tab, unless the panel has several controls, which Tab then visits. */
  function closeOnTab(event: KeyboardEvent<HTMLElement>) {
    const stops = event.currentTarget.querySelectorAll('input, button, a[href], [tabindex="0"]');
    if (event.key !== 'Tab' || event.defaultPrevented || stops.length > 1) return;

    // With the focus back at the control, the browser goes on to the next field.
    flushSync(close);
    goBack();
  }

  const isClearShown = !!onClear && !control.disabled;

  return (
    <div
      ref={box}
      className={controlBox(
        props.size,
        cn('relative', opening && 'border-accent', !display && 'print:hidden'),
      )}
    >
      <button
        {...control}
        ref={trigger}
        type="button"
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a native select can neither search nor hold a calendar
        role="combobox"
        aria-haspopup="dialog"
        aria-expanded={!!opening}
        aria-controls={opening ? panelId : undefined}
        className={cn(CONTROL, 'flex cursor-pointer items-center gap-2 text-left')}
        onClick={() => open()}
        onKeyDown={onKeyDown}
      >
        {icon}
        <span className={cn('flex min-w-0 flex-1 items-center gap-2', isClearShown && 'pr-5 touch:pr-7')}>
          {display || <span className="truncate text-ink-subtle">{blankLabel}</span>}
        </span>
        <Icon name="chevron-down" className="text-ink-subtle print:hidden" />
      </button>

      {isClearShown && (
        <button
          type="button"
          tabIndex={-1}
          aria-label={`Clear ${label}`}
          className={cn(CONTROL_BUTTON, 'absolute inset-y-0 right-6 print:hidden')}
          onClick={() => {
            onClear();
            trigger.current?.focus();
          }}
        >
          <Icon name="times" size="sm" />
        </button>
      )}

      {opening && (
        <Popover
          isOpen
          onOpenChange={close}
          triggerRef={box}
          placement="bottom start"
          aria-label={label}
          className="overflow-x-hidden"
          style={props.isPanelWide ? undefined : { width: Math.max(opening.width, 256) }}
        >
          <div role="presentation" id={panelId} className="max-h-[inherit]" onKeyDown={closeOnTab}>
            {children({ close, initialSearch: opening.initialSearch })}
          </div>
        </Popover>
      )}
    </div>
  );
}
