import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import type { Entries } from '@ui/inputs/entries';
import type { DOMAttributes, SyntheticEvent } from 'react';

const FIELDS = '[data-control]';
/** A button acts when its key is let go. */
const REDRAWN_AFTER_MS = 300;

/**
 * A row that a button adds to a form, or that goes with its button, is unsaved work like any other change. A button that
 * stays may only have unfolded something. Returns the form's handlers.
 */
export function useRowChanges(entries: Entries): DOMAttributes<HTMLFormElement> {
  const checkTask = useTask(function* (form: HTMLFormElement, button: HTMLElement, countBefore: number) {
    const { settledCount } = entries;
    yield* sleep(REDRAWN_AFTER_MS);

    // The button has sent the form, which may look different since.
    if (entries.settledCount !== settledCount) return;

    const isOther = form.querySelectorAll(FIELDS).length !== countBefore;
    if (isOther && ('adds' in button.dataset || !button.isConnected)) entries.noteRows();
  });

  const follow = ({ target, currentTarget: form }: SyntheticEvent<HTMLFormElement>) => {
    const button = target instanceof Element && target.closest<HTMLElement>('button');
    if (button && form.contains(button)) checkTask.start(form, button, form.querySelectorAll(FIELDS).length);
  };

  return {
    onClickCapture: follow,
    onKeyDownCapture: (event) => (event.key === 'Enter' || event.key === ' ') && follow(event),
  };
}
