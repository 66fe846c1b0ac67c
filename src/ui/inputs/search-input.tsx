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
  /** For screen readers; the placeholder unless given. */
  label?: string;
  /** Milliseconds without typing before `onSearch`, or "enter" to wait for that key. Emptying never waits for Enter. */
  debounce?: number | 'enter';
  /** Shows a spinner during the pause. */
  isShowingLoadingIcon?: boolean;
  takesFocus?: boolean;
  size?: ControlSize;
  className?: string;
}

export const SearchInput = observer(function SearchInput(props: Props) {
  const { value, onSearch, placeholder = 'Search', label = placeholder, debounce, takesFocus } = props;
  const input = useRef<HTMLInputElement>(null);

  // What is typed runs ahead of `value`, which takes over again when something else changes it.
  const [draft, setDraft] = useState({ text: value ?? '', reported: value ?? '', value });
  if (value !== draft.value) {
    // What was reported is trimmed, which must not take the blank from between two words.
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
