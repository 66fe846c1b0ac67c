import type { Maybe } from '@lib/values/presence';
import { handsOnFocus } from '@ui/focus/way-back';
import { Icon } from '@ui/icons/icon';
import { KeptEntries } from '@ui/inputs/entries';
import { cn } from '@ui/theme/cn';
import type { Tone } from '@ui/theme/tone';
import { type ComponentProps, use } from 'react';
import { DO_NOT_EXPORT } from './do-not-export';

export type SortDirection = 'ascending' | 'descending';

export interface CellLook {
  /**
   * A "number" stands on the right, and its exact value is exported. For a "link", the address is exported. For a "figure", the
   * text is exported as a number if it is one. This also applies to every other cell on the right.
   */
  type?: 'number' | 'figure' | 'link';
  align?: 'left' | 'center' | 'right';
}

interface Exported {
  ignoreInDocExport?: boolean;
}

const ALIGNS = { left: 'text-left', center: 'text-center', right: 'text-right' };
const PADDING = 'p-(--cell-padding) first:pl-gutter last:pr-gutter';

export function alignOf({ type, align }: CellLook) {
  return align ?? (type === 'number' ? 'right' : 'left');
}

/**
 * The classes for a column that stays at the right edge. A shadow shows that other columns scroll beneath it. On a phone there is
 * no room for this. It would cover all but the first digits of the next column, and they would look like a smaller number.
 */
export const PINNED = cn(
  'right-0 sm:sticky print:static',
  'before:pointer-events-none before:absolute before:inset-y-0 before:right-full before:hidden before:w-4',
  'before:bg-linear-to-l before:from-ink/12 sm:not-print:[[data-more]>table>*>tr>&]:before:block',
);

/** Gives a pinned cell the background of its row. While other cells lie beneath it, the background is opaque. */
export const PINNED_GROUND = cn(
  '[[data-more]>table>*>tr>&]:bg-surface [[data-more]>table>*>tr[data-tone]>&]:bg-tone-soft',
  '[[data-more]>table>*>tr:hover>&]:bg-linear-to-r [[data-more]>table>*>tr:hover>&]:from-hover [[data-more]>table>*>tr:hover>&]:to-hover',
);

export function TableHeader(props: ComponentProps<'thead'>) {
  return (
    <thead {...props} className={cn('sticky top-(--header-top,0px) z-1 print:static', props.className)} />
  );
}

/**
 * The last rows of a table. On paper, they show only once, at the end. Browsers would repeat a footer on each sheet, and readers
 * would take the total for that of the sheet.
 */
export function TableFooter(props: ComponentProps<'tfoot'>) {
  return <tfoot {...props} className={cn('print:table-row-group', props.className)} />;
}

interface HeaderCellProps extends CellLook, Exported, Omit<ComponentProps<'th'>, 'align'> {
  /** Set while the table is sorted by this column. */
  sortDirection?: SortDirection;
  onSort?: () => void;
}

export function HeaderCell(props: HeaderCellProps) {
  const { type, align, ignoreInDocExport, sortDirection, onSort, className, children, ...attributes } = props;
  const side = alignOf({ type, align });

  return (
    <th
      scope="col"
      aria-sort={sortDirection}
      {...attributes}
      className={cn(
        'border-b bg-sunken text-xs font-medium',
        sortDirection ? 'text-ink' : 'text-ink-muted',
        PADDING,
        ALIGNS[side],
        ignoreInDocExport && DO_NOT_EXPORT,
        className,
      )}
    >
      {onSort ? (
        <button
          type="button"
          className="group inline-flex cursor-pointer items-center rounded-sm [text-align:inherit] align-top hover:text-ink touch:-my-2 touch:min-h-11"
          onClick={onSort}
        >
          <span>
            {/* The icon is part of the text. So it stays beside a word if the header wraps. */}
            <span className={cn('relative', side === 'right' ? 'pl-4' : 'pr-4')}>
              <Icon
                name={sortDirection ? SORT_ICONS[sortDirection] : 'sort'}
                size="xs"
                className={cn(
                  'absolute',
                  side === 'right' ? 'top-0.5 left-0' : 'right-0 bottom-0.5',
                  !sortDirection && 'opacity-35 group-hover:opacity-100 print:hidden',
                )}
              />
              {children}
            </span>
          </span>
        </button>
      ) : (
        children
      )}
    </th>
  );
}

const SORT_ICONS = { ascending: 'arrow-up', descending: 'arrow-down' } as const;

interface RowProps extends Exported, ComponentProps<'tr'> {
  /** Set this for a total, or for the first row of a group. */
  isSummary?: boolean;
  tone?: Tone;
}

export function Row({ isSummary, tone, ignoreInDocExport, className, ...attributes }: RowProps) {
  const { isLeftOut } = use(KeptEntries);

  return (
    <tr
      ref={handsOnFocus}
      hidden={isLeftOut}
      {...attributes}
      data-tone={tone}
      className={cn(
        'break-inside-avoid not-first:*:border-t',
        isSummary ? 'bg-sunken font-semibold *:border-t' : 'hover:bg-hover',
        tone && 'bg-tone-soft',
        (ignoreInDocExport || isLeftOut) && DO_NOT_EXPORT,
        className,
      )}
    />
  );
}

/** For a "number", `value` is exported. If there is none, the text on the page is exported. */
type Exports = { type: 'number'; value: Maybe<number> } | { type?: 'figure' | 'link'; value?: undefined };

type CellProps = Omit<ComponentProps<'td'>, 'align'> & Pick<CellLook, 'align'> & Exports;

/** A table cell. Without a `value`, its `title` is exported instead of its text. An element in it can have a `title` too. */
export function Cell({ type, value, align, className, ...rest }: CellProps) {
  const side = alignOf({ type, align });

  return (
    <td
      {...rest}
      data-value={value ?? undefined}
      data-type={type === 'number' ? undefined : (type ?? (align === 'right' ? 'figure' : undefined))}
      className={cn(
        'whitespace-nowrap',
        side === 'right' && 'tabular-nums',
        PADDING,
        ALIGNS[side],
        className,
      )}
    />
  );
}

/** A row with a single cell across the table, such as a note or the details of a row. It is not exported. */
export function RowCell({
  className,
  ...attributes
}: Omit<ComponentProps<'td'>, 'align'> & { colSpan: number }) {
  return (
    <Row ignoreInDocExport className="hover:bg-transparent">
      <Cell {...attributes} className={cn('whitespace-normal', className)} />
    </Row>
  );
}
