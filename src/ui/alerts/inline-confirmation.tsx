import type { ReactNode } from 'react';
import { Btn, type BtnProps } from '../buttons/btn';
import { useStaged } from '../buttons/use-staged';

interface InlineConfirmationProps extends Omit<BtnProps, 'onClick' | 'ref'> {
  confirmationTerms?: ReactNode;
  confirmLabel?: string;
  cancelLabel?: string;
  onConfirm: () => void;
  onCancel?: () => void;
}

/** A button that turns into "Are you sure?" with Yes and No. */
export function InlineConfirmation({
  confirmationTerms = 'Are you sure?',
  confirmLabel = 'Yes',
  cancelLabel = 'No',
  onConfirm,
  onCancel,
  ...props
}: InlineConfirmationProps) {
  const { isStaged, setIsStaged, focusRef } = useStaged();

  function answer(callback?: () => void) {
    callback?.();
    setIsStaged(false);
  }

  if (!isStaged) return <Btn {...props} ref={focusRef} onClick={() => setIsStaged(true)} />;

  return (
    <fieldset className="relative inline-flex flex-wrap items-center gap-2">
      <legend className="float-left font-medium">{confirmationTerms}</legend>
      <Btn
        variant={props.variant === 'danger' ? 'danger' : 'primary'}
        size={props.size}
        onClick={() => answer(onConfirm)}
      >
        {confirmLabel}
      </Btn>
      <Btn ref={focusRef} variant="secondary" size={props.size} onClick={() => answer(onCancel)}>
        {cancelLabel}
      </Btn>
    </fieldset>
  );
}
