import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { fromPromise, sleep } from '@core/tasks/waits';
import { useTask } from '@core/views/use-task';
import { type LatLng, latLngOf } from '@platform/maps/geometry';
import { Maps, type PlaceSuggestion } from '@platform/maps/maps';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Icon } from '@ui/icons/icon';
import { completesCharacter } from '@ui/inputs/commit-events';
import { CONTROL, controlBox } from '@ui/inputs/control-styles';
import { Field } from '@ui/inputs/field';
import type { InputProps } from '@ui/inputs/input-props';
import { Spinner } from '@ui/loading/spinner';
import { OptionRow } from '@ui/selects/option-row';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useId, useState } from 'react';

interface PlaceSearchProps extends InputProps<string> {
  onPick: (suggestion: PlaceSuggestion) => void;
  isBusy?: boolean;
  /** Places near this point come first. By default, those near the branch do. */
  near?: LatLng | null;
}

const MIN_LENGTH = 3;
const DEBOUNCE = 200;

const hasEnough = (text: string) => text.trim().length >= MIN_LENGTH;

/** A text field that suggests places while the user types. Any text may stay in it. */
export const PlaceSearch = observer(function PlaceSearch(props: PlaceSearchProps) {
  const { value, onChange, onCommit, onPick, isBusy } = props;
  const maps = useService(Maps);
  const { branchCenter } = useService(NavHierarchy);
  const near = props.near ?? latLngOf(branchCenter);

  const searchTask = useTask({ policy: 'restartable' }, function* (text: string): Flow<PlaceSuggestion[]> {
    if (!hasEnough(text)) return [];

    yield* sleep(DEBOUNCE);
    // If the suggestions fail, the user can still type the whole address.
    return yield* fromPromise(() => maps.searchPlaces(text, near).catch(() => []));
  });
  const [isOpen, setIsOpen] = useState(false);
  const [activeIndex, setActiveIndex] = useState(-1);
  const listId = useId();

  const suggestions = isOpen ? (searchTask.lastValue ?? []) : [];
  const active = suggestions[activeIndex];
  const hasNoMatch =
    isOpen && searchTask.isIdle && searchTask.last?.value?.length === 0 && hasEnough(value ?? '');

  function type(text: string) {
    onChange(text);
    searchTask.start(text);
    setIsOpen(true);
    setActiveIndex(-1);
  }

  function finish(picked?: PlaceSuggestion) {
    setIsOpen(false);
    if (picked) onPick(picked);
    else onCommit?.();
  }

  function onKeyDown(event: KeyboardEvent) {
    if (!isOpen || completesCharacter(event)) return;

    if (event.key === 'ArrowDown') setActiveIndex(Math.min(activeIndex + 1, suggestions.length - 1));
    else if (event.key === 'ArrowUp') setActiveIndex(Math.max(activeIndex - 1, -1));
    else if (event.key === 'Escape') setIsOpen(false);
    else if (event.key === 'Enter') finish(active);
    else return;

    // Otherwise Enter would also submit the form, and Escape would close its dialog.
    event.preventDefault();
    event.stopPropagation();
  }

  return (
    <Field {...props}>
      {(control) => (
        <div className={controlBox(props.size, 'relative px-2.5')}>
          <Icon name="search" className="text-ink-subtle" />
          <input
            {...control}
            role="combobox"
            aria-autocomplete="list"
            aria-controls={listId}
            aria-expanded={suggestions.length > 0}
            aria-activedescendant={active && `${listId}-${activeIndex}`}
            autoComplete="off"
            placeholder="Search for location"
            className={CONTROL}
            value={value ?? ''}
            onChange={(event) => type(event.target.value)}
            onKeyDown={onKeyDown}
            onBlur={() => finish()}
          />
          {(isBusy || searchTask.isRunning) && <Spinner label={null} className="text-ink-subtle" />}

          <output className="absolute inset-x-0 top-full z-10 mt-1.5 rounded-card border bg-raised px-3 py-2 text-ink-muted shadow-overlay empty:hidden">
            {hasNoMatch && 'No address matches. You can still type it out.'}
          </output>

          <div
            id={listId}
            // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a native list would filter the suggestions again
            role="listbox"
            tabIndex={-1}
            aria-label="Suggestions"
            hidden={suggestions.length === 0}
            // Otherwise, the press would take the focus from the field, and the list would close before the click.
            onMouseDown={(event) => event.preventDefault()}
            className="absolute inset-x-0 top-full z-10 mt-1.5 rounded-card border bg-raised p-1 shadow-overlay"
          >
            {suggestions.map((suggestion, index) => (
              <OptionRow
                key={suggestion.placeId}
                id={`${listId}-${index}`}
                row={{ value: suggestion.placeId, label: suggestion.description }}
                isActive={suggestion === active}
                isSelected={false}
                isMultiple={false}
                style={{ position: 'static', height: 'var(--control)' }}
                onPointerMove={() => setActiveIndex(index)}
                onClick={() => finish(suggestion)}
              />
            ))}
          </div>
        </div>
      )}
    </Field>
  );
});
