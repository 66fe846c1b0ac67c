import { createContext, type ReactNode, use } from 'react';
import { keepNumbersWhole } from '../text/whole-numbers';

const LEVELS = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const;

const HeadingDepth = createContext(0);

/** How many titled pages and cards enclose this view. */
export function useHeadingDepth(): number {
  return use(HeadingDepth);
}

/** Headings inside are one level lower, so that the outline is right wherever a piece is put. */
export function UnderHeading({ children }: { children: ReactNode }) {
  return <HeadingDepth value={useHeadingDepth() + 1}>{children}</HeadingDepth>;
}

/** A heading of the level that its place calls for. Only a page's own title is of the first. */
export function Heading({
  isPageTitle,
  className,
  children,
}: {
  isPageTitle?: boolean;
  className?: string;
  children: ReactNode;
}) {
  const Tag = LEVELS[Math.max(useHeadingDepth(), isPageTitle ? 0 : 1)] ?? 'h6';

  return <Tag className={className}>{keepNumbersWhole(children)}</Tag>;
}
