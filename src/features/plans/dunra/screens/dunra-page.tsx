import { PageLayout } from '@ui/page/page-layout';
import type { ReactNode } from 'react';

export function DunraPage({ children }: { children: ReactNode }) {
  return (
    <PageLayout
      title="Dunra"
      subtitle="Change many plans at once. A dry run shows what would happen before anything does."
      icon="sliders"
      width="narrow"
    >
      {children}
    </PageLayout>
  );
}
