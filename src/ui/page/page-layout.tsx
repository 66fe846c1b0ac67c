import type { ReactNode } from 'react';
import { SWITCHES_APART } from '../inputs/field';
import { UnderHeading, useHeadingDepth } from '../layout/heading';
import { cn } from '../theme/cn';
import { PageHeader, type PageHeaderProps } from './page-header';
import { PagePart } from './page-part';

const WIDTHS = { narrow: 'max-w-3xl', base: 'max-w-6xl', full: '' };

export interface PageLayoutProps extends Omit<PageHeaderProps, 'size'> {
  /** "narrow" for forms and reading, "base" for lists and records, "full" for tables and boards. */
  width?: keyof typeof WIDTHS;
  /** The search and the filters, between the header and the content. On paper, only their values show. */
  toolbar?: ReactNode;
  /** Cards of less importance. They stand beside the content on a wide screen, and below it on a narrow one. */
  aside?: ReactNode;
  /** Stands below both columns, and has the whole width. */
  below?: ReactNode;
  children?: ReactNode;
}

/** A screen: its header, its margins and the spacing of its body. Inside another, as under tabs, it becomes a section. */
export function PageLayout({ width = 'base', toolbar, aside, below, children, ...header }: PageLayoutProps) {
  const isNested = useHeadingDepth() > 0;
  const body = (
    <PagePart name="page-body">
      <div className="flex min-w-0 flex-col gap-4">{children}</div>
    </PagePart>
  );

  return (
    <div
      className={cn(
        'flex w-full flex-col gap-4',
        WIDTHS[width],
        !isNested && 'mx-auto p-4 pb-10 md:gap-5 md:px-8 md:pt-6 print:p-0',
      )}
    >
      <PagePart name="page-header">
        <PageHeader {...header} size={isNested ? 'sm' : 'base'} />
      </PagePart>

      <UnderHeading>
        {toolbar && (
          <PagePart name="page-toolbar">
            <div className={cn('flex flex-wrap items-center gap-2', SWITCHES_APART)}>{toolbar}</div>
          </PagePart>
        )}

        {aside === undefined ? (
          body
        ) : (
          <div className="grid grid-cols-1 items-start gap-4 xl:grid-cols-[minmax(0,1fr)_21rem]">
            {body}
            <div className="flex min-w-0 flex-col gap-4">{aside}</div>
          </div>
        )}

        {below}
      </UnderHeading>
    </div>
  );
}
