import { countOf } from '@lib/text/pluralize';
import { Icon } from '@ui/icons/icon';
import { completesCharacter } from '@ui/inputs/commit-events';
import { useMedia } from '@ui/layout/use-media';
import { Spinner } from '@ui/loading/spinner';
import {
  type KeyboardEvent,
  type ReactNode,
  useEffect,
  useEffectEvent,
  useId,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { Option } from './option';
import { OptionRow } from './option-row';
import { canCreate, groupedRows, isChoosable, matchingOptions, type Row } from './option-rows';
import { useActiveRow } from './use-active-row';
import { LIST_HEIGHT, useDrawnRows } from './use-drawn-rows';
import { useOtherTitles } from './use-other-titles';

/** How an open list finds its options. */
export interface OptionSource {
  /** By default, a list of more than seven options has a search field. */
  isSearchable?: boolean;
  /** Called with the typed text, and when the list opens. The caller then searches, and passes the results as options. */
  onSearch?: (text: string) => void;
  /** Creates an entry from the typed text. The list offers this if no option has that name. */
  onCreate?: (text: string) => void;
  isLoading?: boolean;
  /** Set this to false to hide how many options match the typed text, for example because the server may have found more. */
  showResultCount?: boolean;
  /** Shown if the list is empty. */
  emptyText?: ReactNode;
}

interface Props<Value> extends OptionSource {
  label: string;
  options: readonly Option<Value>[];
  isSelected: (value: Value) => boolean;
  onPick: (value: Value) => void;
  isMultiple?: boolean;
  initialSearch?: string;
  /** Set this to false for a list that is always open on the page. */
  takesFocus?: boolean;
  /** Drawn below the list. It gets the options that match the search. */
  footer?: (shown: readonly Option<Value>[]) => ReactNode;
}

const SEARCHABLE_FROM = 8;

const HEADING_HEIGHT = 28;

/** Returns the height of a row. All rows of a list are equally high, so those in view can be found without measuring. */
function useRowHeight(options: readonly Option<unknown>[]): number {
  const hasDescriptions = useMemo(() => options.some((option) => option.description), [options]);
  const isTouch = useMedia().isXs || matchMedia('(pointer: coarse)').matches;

  if (hasDescriptions) return 48;
  return isTouch ? 44 : 32;
}

/** The content of an open select. To open a searchable list from your own button, put this in a popover. */
export function OptionList<Value>(props: Props<Value>) {
  const { label, options, isSelected, onPick, onSearch, onCreate, isLoading, isMultiple = false } = props;
  const { takesFocus = true, showResultCount = true } = props;
  const id = useId();
  const searchField = useRef<HTMLInputElement>(null);

  // Decided only once. If the search field came or went while options load, it would take the focus.
  const [isSearchable] = useState(
    () =>
      props.isSearchable ?? (!!onSearch || !!onCreate || !!isLoading || options.length >= SEARCHABLE_FROM),
  );
  const [text, setText] = useState(isSearchable ? (props.initialSearch ?? '') : '');

  const isSearchedHere = !onSearch;
  const offersCreate = !!onCreate && !isLoading;
  const noOptionsText = offersCreate ? 'Type a name to add one' : 'Nothing to choose from';
  const noneText = text ? 'No matches' : noOptionsText;
  const otherTitle = useOtherTitles(isSearchable && isSearchedHere ? options : []);
  const shown = useMemo(
    () => (isSearchedHere ? matchingOptions(options, text, otherTitle) : options),
    [isSearchedHere, options, text, otherTitle],
  );
  const rows = useMemo((): readonly Row<Value>[] => {
    const listed = groupedRows(shown);
    return offersCreate && canCreate(shown, text) ? [...listed, { create: text.trim() }] : listed;
  }, [shown, offersCreate, text]);

  const rowHeight = useRowHeight(options);
  const typedName = text.trim().toLowerCase();
  const isHome = ({ label: name, value }: Option<Value>) =>
    typedName ? name.toLowerCase() === typedName : !isMultiple && isSelected(value);
  // Enter after "Hour" chooses "Hour", although "Held Hour" is above it.
  const home = rows.findIndex((row) => 'value' in row && isChoosable(row) && isHome(row));
  const active = useActiveRow(rows, text, Math.max(0, home), {
    firstLetter: isSearchable ? '' : props.initialSearch,
    isSearchedHere,
  });
  const { ref: list, onScroll, start, end } = useDrawnRows(rows.length, rowHeight, active.revealed);

  const search = useEffectEvent((typed: string) => onSearch?.(typed));
  useEffect(() => {
    search(text);
  }, [text]);
  useEffect(() => {
    if (takesFocus) (searchField.current ?? list.current)?.focus({ preventScroll: true });
  }, [takesFocus, list]);

  function choose(row: Row<Value> | undefined) {
    if (!row || !isChoosable(row)) return;
    if ('create' in row) onCreate?.(row.create);
    else if ('value' in row) onPick(row.value);
  }

  function chooseByKey() {
    choose(rows[active.index]);
    // The next typed name then replaces this one.
    if (isMultiple) searchField.current?.select();
  }

  // While a search is running, the rows still belong to the former text, so no key must choose one. Others may not have loaded yet.
  const isSearching = !!isLoading && (!!onSearch || options.length === 0);
  // The text after which the user pressed Enter too early. An option that shows this text is chosen then, if nothing else is offered.
  const enteredText = useRef('');
  const chooseOnlyMatch = useEffectEvent(() => {
    const isOnlyMatch =
      rows.filter(isChoosable).length === 1 && matchingOptions(shown, text, otherTitle).length === 1;
    if (text && enteredText.current === text && isOnlyMatch) chooseByKey();
    enteredText.current = '';
  });
  useEffect(() => {
    if (!isSearching) chooseOnlyMatch();
  }, [isSearching]);

  function onKeyDown(event: KeyboardEvent) {
    if (completesCharacter(event)) return;

    const row = rows[active.index];

    // Tab also takes what the user has found, and goes on to the next field. But it creates nothing.
    if (event.key === 'Tab' && !event.shiftKey && !isMultiple && active.isFound) {
      if (isSearching) event.preventDefault();
      else if (row && 'value' in row) choose(row);
      return;
    }

    const isPickingSpace = event.key === ' ' && !isSearchable && !active.isTypingAhead();
    if (event.key !== 'Enter' && !isPickingSpace) return active.onKeyDown(event);

    event.preventDefault();
    if (isSearching) enteredText.current = text;
    else chooseByKey();
  }

  const spaceAboveFirstHeading = rows[0] && 'heading' in rows[0] ? rowHeight - HEADING_HEIGHT : 0;
  const isActiveDrawn = active.index >= start && active.index < end;
  const keyboard = {
    onKeyDown,
    'aria-activedescendant': isActiveDrawn ? `${id}-${active.index}` : undefined,
  };

  return (
    <div className="flex max-h-[inherit] min-h-0 flex-col touch:text-base">
      {isSearchable && (
        <div className="flex shrink-0 items-center gap-2 border-b border-line px-3">
          <Icon name="search" className="text-ink-subtle" />
          <input
            {...keyboard}
            ref={searchField}
            role="combobox"
            aria-label="Search"
            aria-expanded
            aria-controls={id}
            aria-autocomplete="list"
            autoComplete="off"
            spellCheck={false}
            placeholder="Search"
            className="h-9 w-full min-w-0 bg-transparent text-ink outline-none touch:h-11"
            value={text}
            onChange={(event) => setText(event.target.value)}
          />
          <span aria-live="polite" className="shrink-0 text-xs text-ink-subtle">
            {showResultCount && text && !isLoading && shown.length > 0 && countOf(shown.length, 'result')}
          </span>
          {isLoading && <Spinner label={null} className="text-ink-subtle" />}
        </div>
      )}

      <div
        {...(!isSearchable && keyboard)}
        tabIndex={isSearchable ? -1 : 0}
        ref={list}
        id={id}
        // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role -- a native list cannot draw only the rows in view
        role="listbox"
        aria-label={label}
        aria-multiselectable={isMultiple}
        aria-busy={isLoading}
        className="my-1 min-h-0 overflow-y-auto overscroll-contain outline-none"
        style={{ maxHeight: LIST_HEIGHT }}
        onScroll={onScroll}
        // Keep the focus in the element that reads the keys.
        onMouseDown={(event) => event.preventDefault()}
      >
        <div
          className="relative"
          style={{ height: rows.length * rowHeight, marginTop: -spaceAboveFirstHeading }}
        >
          {rows.slice(start, end).map((row, offset) => {
            const index = start + offset;
            const style = { top: index * rowHeight, height: rowHeight };

            return 'heading' in row ? (
              <div
                key={index}
                aria-hidden
                style={style}
                className="absolute inset-x-3 flex items-end pb-1 text-xs font-medium text-ink-subtle"
              >
                <span className="truncate">{row.heading}</span>
              </div>
            ) : (
              <OptionRow
                key={index}
                {...{ row, style, isMultiple }}
                id={`${id}-${index}`}
                aria-posinset={index + 1}
                aria-setsize={rows.length}
                isActive={index === active.index}
                isSelected={'value' in row && isSelected(row.value)}
                onMouseMove={() => index !== active.index && isChoosable(row) && active.pointAt(index)}
                onClick={() => choose(row)}
              />
            );
          })}
        </div>
      </div>

      {/* Show this even if the list offers to create an entry. Otherwise, nobody would see that the search has failed. */}
      {(rows.length === 0 || (shown.length === 0 && props.emptyText)) && (
        <output className="block px-3 pt-3 pb-5 text-center text-sm text-ink-subtle">
          {isLoading ? 'Loading…' : (props.emptyText ?? noneText)}
        </output>
      )}
      {props.footer?.(shown)}
    </div>
  );
}
