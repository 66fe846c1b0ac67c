import { useOverlayTranslation } from '@platform/translation/translated';
import { type ReactNode, useState } from 'react';
import { Dialog as AriaDialog, Heading, Modal, ModalOverlay } from 'react-aria-components';
import { Btn } from '../buttons/btn';
import { useWayBack } from '../focus/way-back';
import { EntriesScope } from '../inputs/entries-scope';
import { keepNumbersWhole } from '../text/whole-numbers';
import { cn } from '../theme/cn';
import { FreshSurface } from './fresh-surface';
import { useClosedByBack } from './open-overlays';
import { useCarefulClose } from './use-careful-close';
import { HoldsContext } from './use-holds-open';

const WIDTHS = { sm: 'sm:max-w-md', base: 'sm:max-w-xl', lg: 'sm:max-w-3xl', xl: 'sm:max-w-6xl' };

const PLACEMENTS = {
  center: {
    overlay: 'justify-center sm:items-start sm:px-6 sm:py-[10vh]',
    panel: 'sm:animate-pop-in sm:rounded-xl sm:border',
  },
  side: {
    overlay: 'justify-end sm:pt-0',
    panel: 'sm:h-full sm:animate-drawer-in sm:rounded-none sm:border-t-0 sm:border-l',
  },
};

interface DialogProps {
  title: ReactNode;
  description?: ReactNode;
  /** Leave this out if you render the dialog only while it should be open. */
  isOpen?: boolean;
  /**
   * Called when the user closes the dialog with Escape, Back, the cross or a click outside. If something in it is unsaved, they
   * are asked first.
   */
  onClose: () => void;
  /**
   * Set this while a save is running, so that the user cannot close the dialog. Content that saves by itself calls
   * `useHoldsOpen`.
   */
  staysOpen?: boolean;
  /** Whether a click outside closes the dialog. */
  isDismissable?: boolean;
  size?: keyof typeof WIDTHS;
  placement?: keyof typeof PLACEMENTS;
  role?: 'dialog' | 'alertdialog';
  /** Buttons, the primary one last. */
  actions?: ReactNode;
  children?: ReactNode;
}

/** If there is no field, the dialog itself gets the focus, so that screen readers read it aloud. */
function focusFirstField(body: HTMLElement | null): void {
  if (body && !body.contains(document.activeElement) && !matchMedia('(pointer: coarse)').matches)
    body.querySelector<HTMLElement>('[data-control]:not(:disabled)')?.focus();
}

/** A modal window: centred or at the side on a wide screen, a sheet from the bottom on a phone. */
export function Dialog({
  title,
  description,
  isOpen = true,
  onClose,
  staysOpen,
  isDismissable = false,
  size = 'base',
  placement = 'center',
  role,
  actions,
  children,
}: DialogProps) {
  const { entries, closeCarefully } = useCarefulClose(onClose);
  const [holds] = useState(() => new Set<object>());
  const close = () => staysOpen || holds.size > 0 || closeCarefully();
  useClosedByBack(isOpen, close);

  return (
    <ModalOverlay
      isOpen={isOpen}
      onOpenChange={close}
      restoreFocus={useWayBack(isOpen)}
      isDismissable={isDismissable}
      data-dialog
      className={cn(
        'fixed inset-x-0 top-0 z-50 flex h-(--visual-viewport-height) animate-fade-in items-end bg-scrim pt-10',
        PLACEMENTS[placement].overlay,
      )}
    >
      <Modal
        ref={useOverlayTranslation()}
        className={cn(
          'flex max-h-full w-full animate-sheet-in rounded-t-2xl border-t bg-surface shadow-overlay',
          WIDTHS[size],
          PLACEMENTS[placement].panel,
        )}
      >
        <AriaDialog
          role={role}
          className="flex min-w-0 grow flex-col pb-[env(safe-area-inset-bottom)] outline-none"
        >
          <FreshSurface>
            <EntriesScope entries={entries}>
              <div className="flex items-start gap-4 px-5 pt-4 pb-3">
                <div className="min-w-0 grow">
                  <Heading slot="title" className="text-base leading-7 font-semibold">
                    {keepNumbersWhole(title)}
                  </Heading>
                  {description && (
                    <p className="mt-0.5 whitespace-pre-line text-ink-muted">
                      {keepNumbersWhole(description)}
                    </p>
                  )}
                </div>
                {role !== 'alertdialog' && (
                  <Btn
                    variant="ghost"
                    size="sm"
                    icon="times"
                    aria-label="Close"
                    tooltip=""
                    className="-mr-2 touch:-my-2"
                    onClick={close}
                  />
                )}
              </div>

              {children && (
                // This part scrolls by itself, so no title bar covers its sticky rows.
                <div
                  ref={focusFirstField}
                  className="min-h-0 grow overflow-y-auto px-5 pt-1 pb-5 [--title-bar-height:0px]"
                >
                  <HoldsContext value={holds}>{children}</HoldsContext>
                </div>
              )}

              {actions && (
                <div
                  className={cn(
                    'flex justify-end gap-2 px-5 py-3.5 max-sm:flex-wrap-reverse max-sm:*:grow max-sm:*:last:basis-full',
                    children && 'border-t',
                  )}
                >
                  {actions}
                </div>
              )}
            </EntriesScope>
          </FreshSurface>
        </AriaDialog>
      </Modal>
    </ModalOverlay>
  );
}
