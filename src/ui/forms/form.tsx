import { RouteContext } from '@core/router/route-context';
import { useService } from '@core/services/use-service';
import { EntriesScope } from '@ui/inputs/entries-scope';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use, useEffect, useLayoutEffect, useRef } from 'react';
import { FormButtons, type FormButtonsProps } from './form-buttons';
import { FormErrors } from './form-errors';
import { PageForms } from './page-forms';
import { fieldIn, revealField } from './reveal-field';
import { useSaveShortcut } from './use-save-shortcut';

interface Props extends FormButtonsProps {
  /** Names the form for screen readers. Needed if a screen has several. */
  label?: string;
  /** A heading above the server's errors. */
  errorHeading?: string;
  /** Replaces the row of buttons. With null, there is none. */
  footer?: ReactNode;
  /** Set this if the model still exists after the page is left. The user can then leave without a question, and go on later. */
  outlastsPage?: boolean;
  className?: string;
  children: ReactNode;
}

/** A form element with its fields, its errors and its buttons. Enter and Ctrl+S submit it. */
export const Form = observer(function Form({
  label,
  errorHeading,
  footer,
  outlastsPage = false,
  className,
  children,
  ...buttons
}: Props) {
  const { form } = buttons;
  const element = useRef<HTMLFormElement>(null);
  const errors = useRef<HTMLDivElement>(null);
  const lastFocused = useRef<HTMLElement>(null);

  useSaveShortcut(element, form.submit);

  const pageForms = useService(PageForms);
  const route = use(RouteContext);
  useEffect(
    () => (route && !outlastsPage ? pageForms.add({ route, form }) : undefined),
    [pageForms, route, form, outlastsPage],
  );

  const finishedSubmit = form.isSubmitting ? undefined : form.submitTask.last;
  useLayoutEffect(() => {
    if (!finishedSubmit) return;

    form.placeRefusals(({ attribute, message }) =>
      Boolean(fieldIn(element.current, attribute)?.textContent.includes(message)),
    );
  }, [form, finishedSubmit]);

  useEffect(() => {
    if (!finishedSubmit) return;
    const faults = [...form.problems, ...form.refusals];
    if (faults.some(({ attribute }) => revealField(element.current, attribute))) return;

    // During the submit, the fields were disabled and lost the focus. Return it.
    if (document.activeElement === document.body) lastFocused.current?.focus({ preventScroll: true });
    errors.current?.querySelector('[role=alert]')?.scrollIntoView({ block: 'nearest' });
  }, [form, finishedSubmit]);

  return (
    <EntriesScope entries={form.entries}>
      <form
        ref={element}
        noValidate
        autoComplete="off"
        aria-label={label}
        data-takes-shortcut
        className={cn('grid grid-cols-1 gap-4', className)}
        onInputCapture={form.entries.begin}
        onPointerDownCapture={form.entries.begin}
        onClickCapture={form.entries.begin}
        onKeyDownCapture={form.entries.begin}
        onFocusCapture={({ target }) => (lastFocused.current = target)}
        onSubmit={(event) => {
          // Otherwise, React would also submit the form from which a dialog's form was opened.
          event.stopPropagation();
          event.preventDefault();
          form.submit();
        }}
      >
        {children}
        <div ref={errors} className="contents">
          <FormErrors form={form} heading={errorHeading} />
        </div>

        {footer === undefined ? (
          <div className="flex justify-end gap-2 max-sm:flex-col-reverse">
            <FormButtons {...buttons} />
          </div>
        ) : (
          footer
        )}

        {/* Browsers submit a form on Enter only if it has its own submit button. */}
        <input type="submit" hidden />
      </form>
    </EntriesScope>
  );
});
