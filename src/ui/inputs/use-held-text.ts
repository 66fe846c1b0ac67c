import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { use, useEffectEvent, useLayoutEffect, useState } from 'react';
import { EntriesContext } from './entries';
import type { InputProps } from './input-props';

type Input = Pick<InputProps<unknown>, 'label' | 'name' | 'value' | 'error' | 'isDisabled' | 'onWithdraw'>;

/**
 * Holds the text of an input that it has not reported yet, for a number, a day or a time. A text that cannot be read stays in the
 * field. It shows its error when the user leaves the field, and stops the form from being submitted.
 */
export function useHeldText({ label, name = label, value, error, isDisabled, onWithdraw }: Input) {
  const entries = use(EntriesContext);
  const unsavedWork = useService(UnsavedWork);
  const [held, setHeld] = useState<{ text: string; problem?: string; refusedOver?: { value: unknown } }>();

  // If the value then changes from outside, it replaces the text.
  if (held?.refusedOver && !isSameValue(held.refusedOver.value, value)) setHeld(undefined);

  const refuse = () => setHeld((text) => text && { ...text, refusedOver: { value } });
  const showError = useEffectEvent(refuse);

  const isCounted = !!held && !isDisabled;
  const message = held?.problem;

  useLayoutEffect(() => (isCounted ? unsavedWork.add() : undefined), [isCounted, unsavedWork]);
  useLayoutEffect(
    () =>
      isCounted
        ? entries?.hold({ attribute: name, label, message, showError: () => showError() })
        : undefined,
    [isCounted, entries, name, label, message],
  );

  return {
    text: held?.text,

    /** The error of the typed text, or else the error from the props. */
    error: held?.refusedOver ? message : error,

    /** Call this for each typed text. If the text cannot be read, `problem` says what is expected. */
    hold(text: string, problem?: string): void {
      setHeld({ text, problem });
      if (problem) onWithdraw?.();
    },

    drop: (): void => setHeld(undefined),

    /** Call this when the user has finished. If the text can be read, it is dropped here and this returns true. */
    finish(): boolean {
      if (message) refuse();
      else setHeld(undefined);

      return !message;
    },
  };
}
