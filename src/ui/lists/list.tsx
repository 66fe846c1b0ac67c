import type { ReactNode } from 'react';
import { CARD_SURFACE, useIsInset } from '../cards/card-surface';
import { NearRows } from '../scrolling/near-rows';
import { cn } from '../theme/cn';
import {
  type ListFormat,
  ListFormatContext,
  type ListSize,
  ListSizeContext,
  NumbersRows,
} from './list-context';

export interface ListProps {
  'aria-label'?: string;
  /** How much air the rows have. */
  size?: ListSize;
  /** With "stacked", the `aside` of each row stands below its text, and has the whole width. */
  format?: ListFormat;
  /** Draws a box around the list. By default, if it is not in a card. */
  isInset?: boolean;
  /** Numbers the rows. */
  showIndex?: boolean;
  className?: string;
  children: ReactNode;
}

/** A list of rows that need not load. For rows that load, use `LoadedList`. */
export function List(props: ListProps) {
  const {
    'aria-label': label,
    size = 'sm',
    format = 'minimal',
    isInset,
    showIndex = false,
    className,
    children,
  } = props;

  return (
    <ul
      aria-label={label}
      className={cn(
        '@container/list divide-y empty:hidden',
        useIsInset(isInset) && CARD_SURFACE,
        showIndex && '[counter-reset:row]',
        className,
      )}
    >
      <ListSizeContext value={size}>
        <ListFormatContext value={format}>
          <NumbersRows value={showIndex}>
            <NearRows>{children}</NearRows>
          </NumbersRows>
        </ListFormatContext>
      </ListSizeContext>
    </ul>
  );
}
