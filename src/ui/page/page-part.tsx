import { createContext, type ReactNode, use } from 'react';

export interface PagePartProps {
  name: 'page-header' | 'page-toolbar' | 'page-body';
  children: ReactNode;
}

/** Wraps the main parts of every page, so that a tour can point at them. */
export const PagePartFrame = createContext<((part: PagePartProps) => ReactNode) | null>(null);

/** Marks a main part of the page. Within another page, as under tabs, it does nothing. */
export function PagePart({ name, children }: PagePartProps) {
  const frame = use(PagePartFrame);
  if (!frame) return children;

  return frame({ name, children: <PagePartFrame value={null}>{children}</PagePartFrame> });
}
