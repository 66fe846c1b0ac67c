import { createContext, type ReactNode, use } from 'react';
import { keepNumbersWhole } from '../text/whole-numbers';

const LEVELS = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const;

const HeadingDepth = createContext(0);

/** Returns how many pages and cards with a title enclose this view. */
export function useHeadingDepth(): number {
  return use(HeadingDepth);
}

/** Puts headings in the children one level lower. So the levels are right wherever a piece stands. */
export function UnderHeading({ children }: { children: ReactNode }) {
  return <HeadingDepth value={useHeadingDepth() + 1}>{children}</HeadingDepth>;
}

/** A heading with the right level for its place. Only the page's own title has the first level. */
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
