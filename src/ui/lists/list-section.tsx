import type { ReactNode } from 'react';
import { Heading } from '../layout/heading';
import { NearRows } from '../scrolling/near-rows';

interface ListSectionProps {
  title: ReactNode;
  /** Stands at the end of the line, such as a count or a total. */
  summary?: ReactNode;
  children: ReactNode;
}

/** A group of rows in a `List`, with a title that stays in view while they scroll. */
export function ListSection({ title, summary, children }: ListSectionProps) {
  return (
    <li>
      <Heading className="sticky top-title-bar z-10 bg-sunken text-xs font-medium text-ink-muted print:static">
        <span className="flex items-center gap-1.5 px-gutter py-2">
          <span className="min-w-0 grow wrap-break-word">{title}</span>
          {summary}
        </span>
      </Heading>

      <ul className="divide-y border-t">
        <NearRows>{children}</NearRows>
      </ul>
    </li>
  );
}
