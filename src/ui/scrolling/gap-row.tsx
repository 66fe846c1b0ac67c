import { useService } from '@core/services/use-service';
import { countOf } from '@lib/text/pluralize';
import { type FocusEvent, useEffectEvent, useLayoutEffect, useRef } from 'react';
import { flushSync } from 'react-dom';
import { CONTROLS } from './controls';
import { GapFiller } from './gap-filler';
import { FIRST_ROWS, type RowGap } from './use-near-rows';

const ROW_HEIGHT = '--row-height';

/** Rows after this many are not drawn for a phone's search, because thousands of rows would make the phone slow. */
const MOST_ROWS_SEARCHED = 600;

interface GapRowProps {
  gap: RowGap;
  /** The number of columns, if this is in a table. */
  colSpan?: number;
}

/** Holds the place of rows that are far from the view. When the user scrolls near, the rows replace it. */
export function GapRow({ gap, colSpan }: GapRowProps) {
  const element = useRef<HTMLElement>(null);
  const filler = useService(GapFiller);
  const fill = useEffectEvent(gap.fill);
  const isSearched = gap.place < MOST_ROWS_SEARCHED;

  useLayoutEffect(() => {
    const { current: row } = element;
    const list = row?.parentElement;
    if (!row || !list) return undefined;

    measureRows(list, row);
    // If the rows have no controls, the Tab key need not stop here. A gap below another gap takes over what that one has found, because
    // a long table has many gaps.
    const above = row.previousElementSibling;
    if (above?.matches('[data-gap]') ? above.matches(CONTROLS) : list.querySelector(CONTROLS))
      row.tabIndex = 0;

    return filler.watch(row, () => fill(), { isSearched });
  }, [filler, isSearched]);

  /**
   * Tab reaches a gap only if the user is faster than the page scrolls. Then this draws the rows, and focuses the control that
   * would have come next.
   */
  function fillAndFocus({ currentTarget: row, relatedTarget: last }: FocusEvent<HTMLElement>) {
    const { previousElementSibling: before, nextElementSibling: after, parentElement: list } = row;
    const isBackwards = last && row.compareDocumentPosition(last) & Node.DOCUMENT_POSITION_FOLLOWING;

    flushSync(gap.fill);

    const controls = [...(list?.querySelectorAll<HTMLElement>(CONTROLS) ?? [])];
    const next = isBackwards
      ? controls.findLast((control) => !after || isBefore(control, after))
      : controls.find((control) => before && isBefore(before, control));
    next?.focus();
  }

  const Tag = colSpan ? 'tr' : 'li';
  const text = countOf(gap.keys.length, 'more row');

  return (
    <Tag
      ref={(row: HTMLElement | null) => void (element.current = row)}
      style={{
        height: `calc(var(${ROW_HEIGHT}, 2.75rem) * ${gap.keys.length})`,
        // The rows after the gap keep their numbers.
        counterIncrement: `row ${gap.keys.length}`,
      }}
      data-gap
      className="bg-sunken text-xs text-ink-muted [--row-height:inherit]"
      onFocus={fillAndFocus}
    >
      {colSpan ? <td colSpan={colSpan}>{text}</td> : text}
    </Tag>
  );
}

/** Measures the drawn rows. The others are assumed to be as high. */
function measureRows(list: HTMLElement, gap: HTMLElement): void {
  if (list.style.getPropertyValue(ROW_HEIGHT)) return;

  const height = (gap.getBoundingClientRect().top - list.getBoundingClientRect().top) / FIRST_ROWS;
  if (height > 0) list.style.setProperty(ROW_HEIGHT, `${height}px`);
}

/** Returns whether `first` comes before `second`, and does not contain it. */
function isBefore(first: Element, second: Element): boolean {
  return first.compareDocumentPosition(second) === Node.DOCUMENT_POSITION_FOLLOWING;
}
