import { Btn, type BtnProps } from '@ui/buttons/btn';
import { useStaged } from '@ui/buttons/use-staged';
import type { ReactNode } from 'react';

interface InlineConfirmationProps extends Omit<BtnProps, 'onClick' | 'ref'> {
  confirmationTerms?: ReactNode;
  confirmLabel?: string;
  cancelLabel?: string;
  onConfirm: () => void;
  onCancel?: () => void;
}

/** A button that asks "Are you sure?" in its own place. For a question in a dialog, use `Confirm`. */
export function InlineConfirmation({
  confirmationTerms = 'Are you sure?',
  confirmLabel = 'Yes',
  cancelLabel = 'No',
  onConfirm,
  onCancel,
  ...button
}: InlineConfirmationProps) {
  const { isStaged, setIsStaged, focusRef } = useStaged();

  function answer(callback?: () => void) {
    callback?.();
    setIsStaged(false);
  }

  if (!isStaged) return <Btn {...button} ref={focusRef} onClick={() => setIsStaged(true)} />;

  const { size, variant } = button;
  return (
    <fieldset className="inline-flex flex-wrap items-center gap-2">
      <legend className="float-left font-medium">{confirmationTerms}</legend>
      <Btn
        size={size}
        variant={variant === 'danger' ? 'danger' : 'primary'}
        onClick={() => answer(onConfirm)}
      >
        {confirmLabel}
      </Btn>
      <Btn ref={focusRef} size={size} onClick={() => answer(onCancel)}>
        {cancelLabel}
      </Btn>
    </fieldset>
  );
}
