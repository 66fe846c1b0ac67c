import { useService } from '@core/services/use-service';
import { useTask } from '@core/views/use-task';
import { useState } from 'react';
import { Entries } from '../inputs/entries';
import { Confirm } from './confirm';

export const DISCARD_QUESTION = {
  title: 'Discard your changes?',
  message: 'What you entered here has not been saved.',
  confirmLabel: 'Discard',
  cancelLabel: 'Keep editing',
  isDestructive: true,
};

/**
 * Returns a function that closes an overlay. If that would lose something, the user is asked first. Put the overlay's content
 * into an `EntriesScope`.
 */
export function useCarefulClose(close: () => void) {
  const confirm = useService(Confirm);
  const [entries] = useState(() => new Entries());

  const askTask = useTask({ policy: 'drop' }, function* () {
    if (!(yield* confirm.ask(DISCARD_QUESTION))) return;

    entries.giveUp();
    close();
  });

  return { entries, closeCarefully: () => (entries.hasChanges ? askTask.start() : close()) };
}
