import { useViewState } from '@core/views/use-view-state';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { CARD_SURFACE, useIsInset } from '@ui/cards/card-surface';
import { Heading } from '@ui/layout/heading';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { IsOutdated, ListedPages } from '@ui/states/listed-pages';
import { cn } from '@ui/theme/cn';
import { observer } from 'mobx-react-lite';
import { type ReactNode, use } from 'react';
import { DO_NOT_EXPORT } from './do-not-export';
import { markTableFit } from './mark-table-fit';
import { TableExport } from './table-export';
import type { ExportOptions } from './table-exporter';

const SIZES = {
  sm: 'text-[0.8125rem] [--cell-padding:0.3125rem_0.5rem]',
  base: '[--cell-padding:0.5rem] sm:[--cell-padding:0.5rem_0.75rem]',
  lg: 'text-base [--cell-padding:0.75rem]',
};

export interface TableProps extends ExportOptions {
  /** The name of the table for screen readers, if it has no title. */
  'aria-label'?: string;
  /** How many rows there are, while some are not drawn yet. */
  'aria-rowcount'?: number;
  isTitleHidden?: boolean;
  /** The name of the exported sheet. By default, the title. */
  exportTitle?: string;
  isExportable?: boolean;
  /** Some rows have not loaded yet, so an export must wait, and the sum of a `DataTable` is no total. */
  isIncomplete?: boolean;
  /** Small buttons beside the title. */
  actions?: ReactNode;
  /** Further tables below this one. Its workbook has a sheet for each, as for a table in a row. */
  childTables?: ReactNode;
  size?: keyof typeof SIZES;
  isInset?: boolean;
  /** The table scrolls within the window's height, and its header stays in view. For tables that are wider than the page. */
  hasStickyHeader?: boolean;
  /** Keeps the last column in view if the table is wider than the page. */
  hasPinnedColumn?: boolean;
  className?: string;
  children: ReactNode;
}

/** A table composed by hand from `table-parts`. For rows and columns, use `DataTable`. */
export const Table = observer(function Table(props: TableProps) {
  const { title, exportTitle, isExportable, actions, size = 'base', hasStickyHeader } = props;
  const isIncomplete = use(IsOutdated) || props.isIncomplete;
  const { container, exportTask, label } = useViewState(TableExport, {
    options: props,
    isIncomplete,
    pages: use(ListedPages),
  });
  const isInset = useIsInset(props.isInset);
  const isTitleShown = title && !props.isTitleHidden;

  return (
    <div ref={container} className={cn(DO_NOT_EXPORT, 'grid min-w-0 grid-cols-1 gap-4', props.className)}>
      <div className={cn(isInset && CARD_SURFACE)}>
        {(isTitleShown || isExportable || actions) && (
          <div className="ui-table-header-title flex min-h-12 flex-wrap items-center gap-3 border-b px-gutter py-2">
            {isTitleShown && <Heading className="font-semibold">{title}</Heading>}
            <BtnWell size="sm" className="ml-auto print:hidden">
              {actions}
              {isExportable && (
                <Menu
                  trigger={
                    <Btn icon="download" isPending={exportTask.isRunning || isIncomplete}>
                      {label}
                    </Btn>
                  }
                >
                  <MenuItem onClick={() => exportTask.start('exportCSV')}>CSV</MenuItem>
                  <MenuItem onClick={() => exportTask.start('exportExcel')}>Excel</MenuItem>
                </Menu>
              )}
            </BtnWell>
          </div>
        )}

        <div className="relative">
          <div
            ref={markTableFit}
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a wide table must scroll by keyboard too
            tabIndex={0}
            className={cn(
              'peer relative overflow-auto focus-inset print:max-h-none print:overflow-visible',
              '[--header-top:0px]',
              hasStickyHeader
                ? 'max-h-[calc(100dvh-12rem)]'
                : 'data-whole:overflow-visible data-whole:[--header-top:var(--title-bar-height,0px)] data-whole:[&>table>tbody_*]:scroll-mt-12',
            )}
          >
            <table
              aria-label={props['aria-label'] ?? title}
              aria-rowcount={props['aria-rowcount']}
              data-export-title={exportTitle || title}
              className={cn('w-full border-separate border-spacing-0', SIZES[size])}
            >
              {props.children}
            </table>
          </div>
          <div
            aria-hidden
            className={cn(
              'pointer-events-none absolute inset-y-0 right-0 z-1 hidden w-8 bg-linear-to-l from-ink/12 not-print:peer-data-more:block',
              props.hasPinnedColumn && 'sm:invisible',
            )}
          />
        </div>
      </div>

      {props.childTables}
    </div>
  );
});
