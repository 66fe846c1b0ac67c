import { sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { Icon } from '@ui/icons/icon';
import { Spinner } from '@ui/loading/spinner';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { useRef, useState } from 'react';
import { Affix } from './affix';
import { onEnter } from './commit-events';
import { CONTROL, CONTROL_BUTTON, controlBox } from './control-styles';
import type { ControlSize } from './input-props';

interface Props {
  value: string | null | undefined;
  onSearch: (text: string) => void;
  placeholder?: string;
  /** The label for screen readers. By default, the placeholder. */
  label?: string;
  /**
   * `onSearch` is called when the user has not typed for this many milliseconds. With "enter", it waits for that key. An emptied
   * field is always reported at once.
   */
  debounce?: number | 'enter';
  /** Shows a spinner until `onSearch` is called. */
  isShowingLoadingIcon?: boolean;
  takesFocus?: boolean;
  size?: ControlSize;
  className?: string;
}

export const SearchInput = observer(function SearchInput(props: Props) {
  const { value, onSearch, placeholder = 'Search', label = placeholder, debounce, takesFocus } = props;
  const input = useRef<HTMLInputElement>(null);

  // While the user types, the field shows the typed text and not `value`, which follows later. If `value` changes for another
  // reason, the field shows it.
  const [draft, setDraft] = useState({ text: value ?? '', reported: value ?? '', value });
  if (value !== draft.value) {
    // The reported text has no blanks at its ends. If it came back into the field, the blank between two words would vanish while
    // the user types.
    const isEcho = (value ?? '').trim() === draft.reported.trim();
    setDraft(isEcho ? { ...draft, value } : { text: value ?? '', reported: value ?? '', value });
  }

  const searchTask = useTask({ policy: 'restartable' }, function* (text: string, pause: number) {
    if (pause) yield* sleep(pause);
    // Phones add a blank to each word that they complete.
    const reported = text.trim();
    setDraft((current) => ({ ...current, reported }));
    onSearch(reported);
  });

  function type(text: string) {
    setDraft({ ...draft, text });
    if (debounce !== 'enter') searchTask.start(text, debounce ?? 0);
    else if (text.trim() === '') searchTask.start('', 0);
  }

  function clear() {
    setDraft({ ...draft, text: '' });
    searchTask.start('', 0);
    input.current?.focus();
  }

  return (
    <div className={controlBox(props.size, cn('print:has-placeholder-shown:hidden', props.className))}>
      <Affix side="start">
        <Icon name="search" />
      </Affix>
      <input
        {...{ placeholder, autoFocus: takesFocus }}
        ref={input}
        type="search"
        aria-label={label}
        autoComplete="off"
        className={`${CONTROL} [&::-webkit-search-cancel-button]:hidden`}
        value={draft.text}
        onChange={(event) => type(event.target.value)}
        onKeyDown={onEnter((event) => {
          event.preventDefault();
          event.stopPropagation();
          searchTask.start(draft.text, 0);
        })}
      />
      {props.isShowingLoadingIcon && searchTask.isRunning && <Spinner className="mr-1" />}
      {draft.text && (
        <button type="button" aria-label="Clear search" className={CONTROL_BUTTON} onClick={clear}>
          <Icon name="times" />
        </button>
      )}
    </div>
  );
});
