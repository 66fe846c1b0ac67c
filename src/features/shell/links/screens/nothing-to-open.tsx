import { PageLayout } from '@ui/page/page-layout';
import { DeadEnd } from '../dead-end';

/** Seen only when a link names no screen that can be jumped to. */
export function NothingToOpen() {
  return (
    <PageLayout title="Open Link" width="narrow">
      <DeadEnd title="This link names nothing to open" />
    </PageLayout>
  );
}
