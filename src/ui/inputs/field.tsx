import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { createContext, type ReactNode, use, useId } from 'react';
import type { FieldProps } from './input-props';
import { SaveMark } from './save-mark';
import { SavesItself, useEntry } from './use-entry';
import { useHighlight } from './use-highlight';

/** "row" puts the label and hint beside the control, as in a list of settings. */
export const FieldLayout = createContext<'stacked' | 'row'>('stacked');

/** Use it for a row of controls. Otherwise, the label of a switch would stand nearer to the next switch. */
export const SWITCHES_APART = '*:data-inline:not-last:mr-3';

/** The attributes that tie a control to its label and messages. */
export interface ControlAttributes {
  id: string;
  name: string | undefined;
  disabled: boolean | undefined;
  'data-control': true;
  'aria-labelledby': string;
  'aria-describedby': string | undefined;
  'aria-invalid': true | undefined;
  'aria-required': true | undefined;
}

interface Props extends FieldProps {
  /** The control's value. A form or a dialog compares it to know whether it was changed. */
  value?: unknown;
  /** Set this for a checkbox or a switch, which stands in one line with its label. */
  isInline?: boolean;
  children: (control: ControlAttributes) => ReactNode;
}

/** Draws the label, the hint and the messages around a control. Use it only to build a new kind of input. */
export const Field = observer(function Field({ children, isInline, ...field }: Props) {
  const { label, name, hint, error, warning, isLabelHidden, saveState } = field;
  const id = useId();
  const isRow = use(FieldLayout) === 'row' && !isLabelHidden;
  const isHighlighted = useHighlight(field.highlightOn);
  const savesItself = use(SavesItself) || !!saveState;
  const entryEvents = useEntry(id, field.value, savesItself);
  const message = error || warning;

  const control = (
    <FieldLayout value="stacked">
      <SavesItself value={savesItself}>
        {children({
          id,
          name,
          disabled: field.isDisabled,
          'data-control': true,
          'aria-labelledby': `${id}-label`,
          'aria-describedby': cn(message && `${id}-message`, !!hint && `${id}-hint`) || undefined,
          'aria-invalid': error ? true : undefined,
          'aria-required': field.isRequired || undefined,
        })}
      </SavesItself>
    </FieldLayout>
  );

  const isMarkAlone = isLabelHidden && !isInline;
  const isCaptionHidden = isLabelHidden && (!saveState || (isMarkAlone && saveState === 'idle'));

  const caption = (
    <div
      className={cn(
        isCaptionHidden ? 'sr-only' : 'flex items-center gap-2',
        // The mark lies on the lower edge of the control. There it needs no line, so nothing moves when it appears.
        isMarkAlone &&
          !isCaptionHidden &&
          !message &&
          !hint &&
          'pointer-events-none absolute right-2 bottom-0 z-1 translate-y-1/2 rounded-sm bg-surface px-1',
      )}
    >
      <label
        id={`${id}-label`}
        htmlFor={id}
        className={cn(
          'min-w-0 text-sm font-medium wrap-break-word text-ink',
          field.isRequired && "after:ml-0.5 after:text-danger-ink after:content-['*'_/_'']",
          isInline && !isRow && 'font-normal touch:-my-3 touch:py-3',
          isLabelHidden && 'sr-only',
        )}
      >
        {label}
      </label>
      {field.isDefaultChanged && <span className="text-xs text-ink-subtle">Changed from default</span>}
      {saveState && <SaveMark state={saveState} />}
    </div>
  );

  const hintLine = !!hint && (
    <div id={`${id}-hint`} className="text-xs text-ink-subtle">
      {hint}
    </div>
  );

  const messageLine = message && (
    <div
      id={`${id}-message`}
      className={cn(
        'text-xs font-medium wrap-break-word whitespace-pre-line',
        error ? 'text-danger-ink' : 'text-warning-ink',
      )}
    >
      {message}
      {saveState === 'failed' && field.onRetry && (
        <button type="button" className="ml-2 link" onClick={field.onRetry}>
          Try again
        </button>
      )}
    </div>
  );

  const frame = (layout: string) => ({
    ...entryEvents,
    'data-field': name ?? label,
    'data-inline': isInline ? '' : undefined,
    className: cn(
      'relative min-w-0 scroll-my-28 rounded-sm transition-[background-color,box-shadow] duration-300',
      isHighlighted && 'bg-accent/10 ring-6 ring-accent/10',
      layout,
      field.className,
    ),
  });

  if (isRow) {
    return (
      <div {...frame(cn('grid gap-x-8 gap-y-2', isInline ? 'grid-cols-[1fr_auto]' : 'sm:grid-cols-2'))}>
        <div className="flex min-w-0 flex-col justify-center gap-0.5">
          {caption}
          {hintLine}
          {isInline && messageLine}
        </div>
        <div className="flex min-w-0 flex-col justify-center gap-1.5">
          {control}
          {!isInline && messageLine}
        </div>
      </div>
    );
  }

  if (isInline) {
    return (
      <div {...frame('flex items-start gap-2.5 touch:py-3')}>
        <div className="flex h-5 items-center">{control}</div>
        <div
          className={cn(
            'flex min-w-0 flex-col gap-0.5',
            isLabelHidden && !saveState && !message && 'absolute',
          )}
        >
          {caption}
          {hintLine}
          {messageLine}
        </div>
      </div>
    );
  }

  return (
    <div {...frame('flex flex-col gap-1.5')}>
      {!isLabelHidden && caption}
      {control}
      {isLabelHidden && caption}
      {messageLine}
      {hintLine}
    </div>
  );
});
