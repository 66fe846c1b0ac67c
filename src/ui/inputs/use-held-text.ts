import { isSameValue } from '@core/reactive/is-same-value';
import { useService } from '@core/services/use-service';
import { UnsavedWork } from '@platform/page/unsaved-work';
import { use, useEffectEvent, useLayoutEffect, useState } from 'react';
import { EntriesContext } from './entries';
import type { InputProps } from './input-props';

type Input = Pick<InputProps<unknown>, 'label' | 'name' | 'value' | 'error' | 'isDisabled' | 'onWithdraw'>;

/**
 * The text that an input of a number, a day or a time has not handed over. Text that cannot be read stays in the
 * field, shows its error once the user is done with it, and stops the form round it.
 */
export function useHeldText({ label, name = label, value, error, isDisabled, onWithdraw }: Input) {
  const entries = use(EntriesContext);
  const unsavedWork = useService(UnsavedWork);
  const [held, setHeld] = useState<{ text: string; problem?: string; refusedOver?: { value: unknown } }>();

  // A value that is set from elsewhere after that takes over.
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

    /** The problem of the typed text, or else the error that the input was given. */
    error: held?.refusedOver ? message : error,

    /** `problem` says what form is wanted, when the text cannot be read. */
    hold(text: string, problem?: string): void {
      setHeld({ text, problem });
      if (problem) onWithdraw?.();
    },

    drop: (): void => setHeld(undefined),

    /** The user is done. Returns whether the text can be read, and then lets go of it. */
    finish(): boolean {
      if (message) refuse();
      else setHeld(undefined);

      return !message;
    },
  };
}
