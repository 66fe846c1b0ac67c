import { type ComponentType, createContext, type ReactNode, use } from 'react';

export interface PagePartProps {
  name: 'page-header' | 'page-toolbar' | 'page-body';
  children: ReactNode;
}

/** What the app puts around the main parts of every page, so that a tour can point at them. */
export const PagePartFrame = createContext<ComponentType<PagePartProps> | null>(null);

/** A page within another, as under tabs, has no such parts of its own. */
export function PagePart({ name, children }: PagePartProps) {
  const Frame = use(PagePartFrame);
  if (!Frame) return children;

  return (
    <Frame name={name}>
      <PagePartFrame value={null}>{children}</PagePartFrame>
    </Frame>
  );
}
