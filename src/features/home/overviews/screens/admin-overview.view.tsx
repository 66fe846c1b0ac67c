import { PageDirectory } from '@features/shell/page-directory/page-directory';
import { PageLayout } from '@ui/page/page-layout';
import { observer } from 'mobx-react-lite';

export const AdminOverviewView = observer(function AdminOverviewView() {
  return (
    <PageLayout title="Admin" subtitle="Reference data and tools for the whole platform" icon="shield">
      <PageDirectory scope="admin" />
    </PageLayout>
  );
});
